import { type Figure, figure } from './figure.ts';
import {
  as,
  byName,
  flashes,
  focus,
  gold,
  icons,
  lastBlow,
  levels,
  marked3,
  marker,
  orb,
  ring,
  rings,
  sweep,
  tileLight,
  trial,
  unboxing,
  vapour,
} from './lights.ts';
import { effect, qualities } from './motion.ts';
import { alley, gathering, lions, looks, officialLion, onPeak, shopkeeper, visitors } from './people.ts';
import {
  anvilButton,
  armours,
  coins,
  cricketJar,
  divination,
  door,
  firecrackers,
  forge,
  headFrame,
  manuals,
  plaque,
  power,
  rewardBox,
  scroll,
  silkBalls,
  tickle,
  visit,
} from './things.ts';
import { banner, breakthrough, features, letters, logo, proclaim, story } from './words.ts';

const levelUp = () => figure('fx_levelup');

const opened = { used: 'open', idle: 'idle_full' };

/** What the home screen shows. */
export const atHome: Record<string, () => Figure> = {
  'effect/Fx_ui_datie': anvilButton,
  'effect/Fx_ui_jingjie': plaque,
  'effect/Fx_ui_changtiaoliuguang': () => sweep(560, 70, 'ffe08a', { start: { seconds: 0.9, strong: true } }),
  'effect/Fx_ui_zhuangbeilou': () =>
    rewardBox({ idle_empty: 'idle_empty', idle_full: 'idle_full', idle_notfull: 'idle_notfull' }),
  'effect/Fx_ui_xinzhuangbeitishi': () => marker('fx-chevron'),
  'effect/Fx_ui_jinyantiao': () =>
    sweep(700, 46, 'ffd27a', { start: { seconds: 1.8, loop: true }, shenji: { seconds: 1.1, strong: true } }),
  'effect/Fx_ui_renwuwancheng': () => sweep(690, 84, '9fe0bd', { start: { seconds: 1.8, loop: true } }),
  'effect/Fx_ui_kelinqu': () => tileLight({ start: 'ffe08a' }, 1.05),
  'effect/Fx_ui_iconliuguang': () => tileLight({ loophong: 'ff8a70', loophuang: 'ffe08a' }),
};

/** Around heads, at home and in battles. */
export const frames: Record<string, () => Figure> = {
  'touxiangkuang/tx_tie': () => headFrame('look/head-frame.svg', 'd8c8b8'),
  'touxiangkuang/tx_jin': () => headFrame('look/head-frame-gold.svg', 'ffe08a'),
  'touxiangkuang/tx_yan': () => headFrame('look/head-frame-gold.svg', 'ff8a5c'),
};

/** What newcomers see first of all, also on slow lines. */
export const opening: Record<string, () => Figure> = {
  'guide/Fx_ui_jujiao': () => rings({ start_jujiao: focus(0.9), start_jujiao_qiang: focus(0.6) }),
  'guide/Fx_ui_juqin': story,
  'guide_jt/Fx_ui_juqin_jt': story,
};

export const screens: Record<string, () => Figure> = {
  'guide/Fx_ui_xingongnengkaiqi': () => banner(features),
  'guide_jt/Fx_ui_xingongnengkaiqi_jt': () => banner(features),
  'effect/Fx_ui_duanzao_chilunS': () =>
    effect('gear root', 'gear', {
      idle: { seconds: 1 },
      start: {
        seconds: 2,
        loop: true,
        also: (c, _, share) => {
          c['gear.r'] = 360 * share;
        },
      },
    }),
  'effect/Fx_ui_duanzao_datie': forge,
  'effect/Fx_ui_xunfang': visit,
  'effect/Fx_ui_canzhangfaguang': () => tileLight(byName(levels(5), (_, i) => qualities[i + 1])),
  'effect/Fx_ui_kabaoxiang_baoxiang': () => rewardBox(opened),
  'effect/Fx_ui_kabaoxiangzhongq': () => rewardBox(opened),
  'effect/Fx_ui_kabaoxianglunjf': () => rewardBox({ close: 'idle_notfull', open: 'idle_full', used: 'idle_empty' }),
  'effect/Fx_ui_duanzaotaitiao': () => sweep(320, 40, 'ffd27a', { start: { seconds: 1.6, loop: true } }),
  'effect/Fx_ui_jinjietupozi': breakthrough,
  'effect_jt/Fx_ui_jinjietupozi_jt': breakthrough,
  'effect/Fx_ui_iconliuguang01': () => tileLight({ start: 'ffe08a' }),
  'effect/Fx_ui_jinmai': () =>
    flashes(
      ['start_chongjistart', 'start_chongjiend', 'start_shenji', 'start_xian'],
      ['9fe0bd', 'ffe06a', '9fe0bd', '9fe0bd'],
    ),
  'effect/Fx_ui_rongzhu': () => rings({ start: focus(0.8), idle: ring('ff9a4a') }),
  'effect/Fx_ui_youjian': letters,
  'effect/Fx_ui_moli': trial,
  'effect_jt/Fx_ui_moli_jt': trial,
  'effect/Fx_ui_zhangua': divination,
  'effect/Fx_ui_wulinmijichouqu': () => scroll('idle', 'start', 'end_idle', { show: 1.4, seconds: 2 }),
  'effect_jt/Fx_ui_wulinmijichouqu_jt': () => scroll('idle', 'start', 'end_idle', { show: 1.4, seconds: 2 }),
  'effect/Fx_ui_gongxihuode': () => proclaim({ start: { text: '恭喜获得' } }, { seconds: 3, loop: true, size: 80 }),
  'itemAni/Fx_ui_huodong2024zhongq': () => flashes(['start'], [gold], { seconds: 1.2 }, 0),
  'effect/Fx_ui_ququchouqu': cricketJar,
  'effect/Fx_ui_ququbocao': () => tickle(false),
  'effect/Fx_ui_cuzhibocao': () => tickle(true),
  'cuzhi/Fx_cuzhi_fightbuf': () => as(levelUp(), 'buf01'),
  'cuzhi/Fx_cuzhi_atk': () => figure('fx_burst'),
  'effect/Fx_ui_zhenqi': () => orb({ start: '9fe0bd', ...byName(levels(6), (_, i) => qualities[i + 1]) }),
  'effect/Fx_ui_jinmaiqiu': () => orb(byName(levels(5), (_, i) => qualities[i + 1])),
  'effect/Fx_ui_jinmaiqiliu': () => vapour('9fe0bd'),
  'effect/Fx_ui_cuzhishenji': () =>
    proclaim({ shengji: { text: '升级' }, shengpin: { text: '升星' } }, { seconds: 1.6 }),
  'effect/Fx_ui_jinmaixuanzhong': () => rings({ start: ring('9fe0bd', 0.8) }),
  'effect/Fx_ui_jindutiaogaoliang': () => sweep(420, 44, '9fe0bd', { start: { seconds: 0.8, strong: true } }),
  'effect/Fx_ui_zhenqifenjie': () => flashes(['start'], ['9fe0bd'], {}, 0),
  'effect/Fx_ui_kezhandou': () => marked3(),
  'effect/Fx_ui_jinyan': () =>
    rings({
      anniu_activate: focus(0.6),
      anniu_activateing: ring(gold),
      anniu_noactivate: {
        seconds: 1,
        loop: true,
        score: `
        disc 0 0
        ring 0 0`,
      },
      tiao_activateing: ring(gold, 1.4),
    }),
  'effect/Fx_ui_zhuangbeidakai': unboxing,
  'effect/Fx_ui_tongrenxiangdoorfightTrxFight': () => door('ffffff'),
  'effect/Fx_ui_tongrenxiangdoorfightTrxFight3': () => door('b8c0e0'),
  'effect/Fx_ui_zidongliangong': () =>
    icons({
      iconqi_run: 'icons/money-medicine.svg#imgpeiyuandan',
      iconwu_run: 'icons/manuals.svg#imgsuijirumenjianfacance03',
      baozi_run: 'look/icons.svg#bun',
      danyao_run: 'icons/money-medicine.svg#imgpeiyuandan',
    }),
  'effect/Fx_ui_gongfahuodong': () =>
    tileLight(
      Object.fromEntries(
        ['jianfa', 'jueji', 'niegong', 'shenfa'].flatMap((art, i) => [
          [`${art}_full`, 'ffe08a'],
          [`${art}_idle`, ['9fd0ff', 'ff9a80', 'd0b0ff', '9fe0bd'][i]],
        ]),
      ),
    ),
  'effect/Fx_ui_wulinmijizhuanchang': () =>
    proclaim({ zi_jueshi: { text: '绝世' }, zi_zhenpai: { text: '镇派' } }, { seconds: 1.6, size: 140, sound: 'gong' }),
  'effect/Fx_ui_wulinmijizhuanchangshu': manuals,
  'effect/Fx_ui_tongqianfenjie': coins,
  'effect/Fx_ui_daojuzhuanhuan': () =>
    flashes(['start'], ['d0b0ff'], {
      moves: { 'disc.s': '0 .4, .2 1.3, .8 .3', 'ring.s': '0 2, .4 .3, .8 1.8', 'star.s': '.3 .3, .42 1.2, .6 .4' },
    }),
  'effect/Fx_ui_yaopai': armours,
  'effect/Fx_ui_zhuangbeichouqu': () =>
    rings({
      idle: ring('ff9a4a', 2),
      start: { ...focus(0.9), events: '.1 quench, .6 palyer_moveEvent', next: 'idle' },
    }),
  'effect/Fx_ui_jinlianshexian': () =>
    flashes(
      ['start', ...Array.from({ length: 10 }, (_, i) => `shexian${String(i + 1).padStart(2, '0')}`)],
      [gold],
      {},
      0,
    ),
  'effect/Fx_ui_yueyaquanguaiwu': () => vapour('b070ff', 1.2),
  'effect/Fx_ui_yueyaquanjibai': lastBlow,
  'effect/Fx_ui_miyaojiemian_yuananniu': () =>
    rings({ idle_blue: ring('62b8f5', 0.9), idle_red: ring('ff6a55', 0.9), idle_yellow: ring('ffe06a', 0.9) }),
  'effect/Fx_ui_miyaojiemian_yuananniuFull': () =>
    orb({ idle_blueFull: '62b8f5', idle_redFull: 'ff6a55', idle_yellowFull: 'ffe06a' }, 0.9),
  'effect/Fx_ui_miyaojiemian_fanganniu': () => tileLight({ idle: 'ffe08a' }),
  'effect/Fx_ui_wenzishuaxin': () => sweep(220, 60, 'ffe08a', { start: { seconds: 0.5, strong: true } }),
  'effect/Fx_ui_shiwangzhenbabianpao': firecrackers,
  'effect/Fx_ui_shiwangzhenbabaohu': () => rings({ start: { ...ring('9fd0ff', 2.4), loop: false } }),
  'effect/Fx_ui_shiwangzhenbaxiuqiu': silkBalls,
  'effect/Fx_ui_zhanli': power,
};

/** Seen before anything else is loaded. */
export const logos: Record<string, () => Figure> = {
  'effect/Fx_logoAni01': () => logo(1.4),
  'effect/Fx_ui_zhujiemzhuanchangLogo': () => logo(1),
};

/** Lights that need the hero's or the foes' pictures stand with those textures. */
export const withHeroes: Record<string, () => Figure> = {
  'effect/Fx_ui_tongrenxiangzhujue': visitors,
  'effect/Fx_ui_jinmaichouqu': gathering,
  'effect/Fx_ui_shangdianlaoban': shopkeeper,
  'role_lunjf/lunjf_role170': () => onPeak('smith'),
  ...Object.fromEntries(looks.slice(1).map((look) => [`role_lunjf/lunjf_${look}`, () => onPeak(look)])),
};

export const withFoes: Record<string, () => Figure> = {
  'effect/Fx_ui_tongrenxiangshijian': alley,
  'role_lunjf/lunjf_bronze': () => onPeak('bronze', figure('bronze')),
};

export const withLions: Record<string, () => Figure> = {
  'effect/Fx_ui_shiwangzhenbawushi': lions,
  'role/lion': officialLion,
};
