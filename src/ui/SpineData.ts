/**
 * The effect skeletons: folder below "spine/", clips (with ":" before each event that callers wait for), and "jt"
 * where a variant with Chinese writing exists.
 */
// biome-ignore format: a table
const catalogue = {
  Fx_ui_jujiao: ['guide', ['start_jujiao', 'start_jujiao_qiang']],
  Fx_ui_duanzao_chilunS: ['effect', ['idle', 'start']],
  Fx_ui_duanzao_datie: ['effect', ['idle', 'start:sd_datie']],
  Fx_ui_xunfang: ['effect', ['idle', 'start:show']],
  Fx_ui_canzhangfaguang: ['effect', ['lv1', 'lv2', 'lv3', 'lv4', 'lv5']],
  Fx_ui_kabaoxiang_baoxiang: ['effect', ['used', 'idle']],
  Fx_ui_xingongnengkaiqi: ['guide', [
    'xingn_2z_gongf', 'xingn_2z_jinm', 'xingn_2z_rongz', 'xingn_2z_youl', 'xingn_3z_cangjg', 'xingn_3z_duanzt',
    'xingn_3z_jianghc', 'xingn_3z_nanyg', 'xingn_3z_tongjl', 'xingn_3z_yanwt', 'xingn_3z_yinxl', 'xingn_3z_zhaixl',
    'xingn_2z_bangh', 'xingn_2z_neij', 'xingn_2z_zhens', 'xingn_2z_xiangq', 'xingn_hd_jianjsy', 'xingn_hd_linmgw',
    'xingn_hd_neisml', 'xingn_hd_zhenlqj',
  ], 'jt'],
  Fx_ui_jinyantiao: ['effect', ['start', 'shenji']],
  Fx_ui_duanzaotaitiao: ['effect', ['start']],
  Fx_ui_jinjietupozi: ['effect', [
    '1010', '1040', '1070', '1100', '1130', '1160', '1190', '1220', '1250', '1280',
  ], 'jt'],
  Fx_ui_iconliuguang: ['effect', ['loophong', 'loophuang']],
  Fx_ui_jinmai: ['effect', ['start_chongjistart', 'start_chongjiend', 'start_shenji', 'start_xian']],
  Fx_ui_rongzhu: ['effect', ['start', 'idle']],
  Fx_ui_changtiaoliuguang: ['effect', ['start']],
  Fx_ui_iconliuguang01: ['effect', ['start']],
  Fx_ui_zhuangbeilou: ['effect', ['idle_empty', 'idle_full', 'idle_notfull']],
  Fx_ui_youjian: ['effect', ['fei01', 'fei02', 'fei03', 'idle', 'idle_s01', 'idle_s02', 'idle_s03']],
  Fx_hanzhao: ['skillEffect', [], 'jt'],
  Fx_ui_shangdianlaoban: ['effect', ['idle', 'idleS']],
  Fx_ui_moli: ['effect', ['lv3:hit:sd_ExerceseZhen', 'lv2:hit:sd_ExerceseZhen', 'lv1:hit:sd_ExerceseZhen'], 'jt'],
  Fx_ui_zhangua: ['effect', ['idle', 'start', 'quick']],
  Fx_ui_renwuwancheng: ['effect', ['start']],
  Fx_ui_wulinmijichouqu: ['effect', ['start', 'idle', 'end_idle'], 'jt'],
  Fx_ui_zhandouzi: ['effect', ['start', 'begin', 'idle', 'jinj_beiyazhi', 'jinj_yazih'], 'jt'],
  Fx_ui_gongxihuode: ['effect', ['start']],
  Fx_ui_kabaoxiangzhongq: ['effect', ['used', 'idle']],
  Fx_ui_huodong2024zhongq: ['itemAni', ['start']],
  Fx_ui_kelinqu: ['effect', ['start']],
  cuzhi_aijiaohu: ['cuzhi', [
    'attack01', 'attack02', 'attack03', 'attack04', 'fight_prepar', 'idle', 'idle_fight', 'idle_fight2', 'move',
    'move_quick',
  ]],
  mapbg01_01: ['fightScene', ['idle', 'kph_hit', 'kph_idle', 'kph_start', 'kph_start_idle']],
  mapbg01_02: ['fightScene', ['idle', 'kph_hit', 'kph_idle', 'kph_start', 'kph_start_idle']],
  mapbg01_03: ['fightScene', ['idle']],
  Fx_ui_ququchouqu: ['effect', ['idle', 'start']],
  Fx_cuzhi_fightbuf: ['cuzhi', ['buf01']],
  Fx_ui_ququbocao: ['effect', ['start']],
  Fx_ui_zhenqi: ['effect', ['start', 'lv1', 'lv2', 'lv3', 'lv4', 'lv5', 'lv6']],
  Fx_logoAni01: ['effect', ['idle', 'start']],
  Fx_ui_zhujiemzhuanchangLogo: ['effect', ['idle', 'start']],
  Fx_ui_cuzhishenji: ['effect', ['shengji', 'shengpin']],
  Fx_ui_jinmaixuanzhong: ['effect', ['start']],
  Fx_ui_jindutiaogaoliang: ['effect', ['start']],
  Fx_ui_zhenqifenjie: ['effect', ['start']],
  Fx_cuzhi_atk: ['cuzhi', ['start']],
  Fx_ui_juqin: ['guide', [], 'jt'],
  Fx_ui_cuzhibocao: ['effect', ['bocao', 'huixue']],
  lunjf_role170: ['role_lunjf', ['idle']],
  Fx_ui_kezhandou: ['effect', ['start']],
  Fx_ui_kabaoxianglunjf: ['effect', ['close', 'open', 'used']],
  Fx_ui_zhandoushuzi: ['effect', [
    'pu_tanchu01', 'pu_tanchu02', 'pu_tanchu03', 'pu_tanchu04', 'pu_tanchu05', 'pu_tanchu06', 'pu_tanchu07',
    'pu_tanchu08', 'pu_tanchu09', 'pu_tanchu10', 'hui_01', 'liao_01', 'zhui_01', 'hui_tanchu01', 'hui_tanchu02',
    'hui_tanchu03', 'hui_tanchu04', 'hui_tanchu05', 'hui_tanchu06', 'liao_tanchu01',
  ], 'jt'],
  Fx_ui_jinyan: ['effect', ['anniu_activate', 'anniu_activateing', 'anniu_noactivate', 'tiao_activateing']],
  Fx_ui_zhuangbeidakai: ['effect', [
    'lv1', 'lv2', 'lv3', 'lv4', 'lv5', 'lv6', 'lv7', 'lv8', 'lv9', 'lv10', 'lv11', 'lv12', 'lv13', 'lv14', 'lv15',
  ]],
  Fx_buff_shanbi: ['skillEffect', ['start']],
  Fx_buff_237xuanyun: ['skillEffect', ['start:txt_Fx_buff_237xuanyun', 'idle', 'end']],
  Fx_buff_zhaojia: ['skillEffect', ['start']],
  Fx_buff_zi: ['skillEffect', [
    'Fx_buff_030qusan', 'Fx_buff_033hudun', 'Fx_buff_034mianshang', 'Fx_buff_043fanshang', 'Fx_buff_231fenxue',
    'Fx_buff_232bindong', 'Fx_buff_235zhuoshao', 'Fx_buff_236dianran', 'Fx_buff_237xuanyun', 'Fx_buff_238ranxue',
    'Fx_buff_239yincang', 'Fx_buff_240xianshou', 'Fx_buff_shanbi', 'Fx_buff_zhaojia', 'Fx_buff_234jisi',
  ]],
  Fx_ui_tongrenxiangshijian: ['effect', [
    'baoxiang01idle', 'baoxiang01open', 'baoxiang01show', 'baoxiang02idle', 'baoxiang02open', 'baoxiang02show',
    'baoxiang03idle', 'baoxiang03open', 'baoxiang03show', 'tongren01_show01', 'tongren01_show02', 'tongren01_show03',
    'tongren02_show01', 'tongren02_show02', 'tongren02_show03', 'tongren03_show01', 'tongren03_show02',
    'tongren03_show03', 'tongrenboss01_show01', 'tongrenboss01_show02', 'tongrenboss01_show03', 'tongrenboss02_show01',
    'tongrenboss02_show02', 'tongrenboss02_show03', 'tongrenboss03_show01', 'tongrenboss03_show02',
    'tongrenboss03_show03',
  ]],
  Fx_ui_tongrenxiangzhujue: ['effect', [
    'role01_show01', 'role01_show02', 'role01_show03', 'role02_show01', 'role02_show02', 'role02_show03',
    'role03_show01', 'role03_show02', 'role03_show03', 'role04_show01', 'role04_show02', 'role04_show03',
  ]],
  Fx_ui_tongrenxiangdoorfightTrxFight3: ['effect', ['idle', 'open', 'open2:show']],
  Fx_ui_tongrenxiangdoorfightTrxFight: ['effect', ['idle', 'open', 'open2:show']],
  Fx_ui_zidongliangong: ['effect', ['iconqi_run', 'iconwu_run', 'baozi_run', 'danyao_run']],
  Fx_ui_gongfahuodong: ['effect', [
    'jianfa_full', 'jianfa_idle', 'jueji_full', 'jueji_idle', 'niegong_full', 'niegong_idle', 'shenfa_full',
    'shenfa_idle',
  ]],
  Fx_ui_wulinmijizhuanchang: ['effect', ['zi_jueshi', 'zi_zhenpai']],
  Fx_ui_wulinmijizhuanchangshu: ['effect', ['shu_lv5', 'shu_lv4', 'shu_lv3', 'shu_lv2', 'shu_lv1']],
  Fx_ui_tongqianfenjie: ['effect', ['start:show']],
  Fx_ui_xinzhuangbeitishi: ['effect', ['idle']],
  Fx_ui_daojuzhuanhuan: ['effect', ['start']],
  Fx_ui_datie: ['effect', [
    'idle', 'start', 'zidong', 'hj_00', 'hj_01', 'hj_02', 'hj_03', 'hj_04', 'hj_05', 'hj_06', 'hj_07', 'hj_08',
    'hj_09', 'hj_10', 'hj_11', 'hj_12',
  ]],
  Fx_ui_jinmaichouqu: ['effect', [
    'Role01_idle', 'Role01_start', 'Role02_idle', 'Role02_start', 'Role03_idle', 'Role03_start', 'Role04_idle',
    'Role04_start', 'Role05_idle', 'Role05_start', 'Role06_idle', 'Role06_start',
  ]],
  Fx_ui_jinmaiqiliu: ['effect', ['start']],
  Fx_ui_jinmaiqiu: ['effect', ['lv1', 'lv2', 'lv3', 'lv4', 'lv5']],
  Fx_ui_yaopai: ['effect', [
    'pai01_idle', 'pai01_jinjjie', 'pai01_shenji', 'pai02_idle', 'pai02_jinjjie', 'pai02_shenji', 'pai03_idle',
    'pai03_jinjjie', 'pai03_shenji', 'pai04_idle', 'pai04_jinjjie', 'pai04_shenji', 'pai05_idle', 'pai05_jinjjie',
    'pai05_shenji',
  ]],
  Fx_ui_zhuangbeichouqu: ['effect', ['idle', 'start:palyer_moveEvent']],
  Fx_ui_jinlianshexian: ['effect', [
    'start', 'shexian01', 'shexian02', 'shexian03', 'shexian04', 'shexian05', 'shexian06', 'shexian07', 'shexian08',
    'shexian09', 'shexian10',
  ]],
  Fx_ui_yueyaquanguaiwu: ['effect', ['start']],
  Fx_ui_yueyaquanjibai: ['effect', ['start']],
  Fx_ui_miyaojiemian_yuananniu: ['effect', ['idle_blue', 'idle_red', 'idle_yellow']],
  Fx_ui_miyaojiemian_fanganniu: ['effect', ['idle']],
  Fx_ui_miyaojiemian_yuananniuFull: ['effect', ['idle_blueFull', 'idle_redFull', 'idle_yellowFull']],
  Fx_ui_wenzishuaxin: ['effect', ['start']],
  Fx_ui_shiwangzhenbawushi: ['effect', ['hong_hit', 'hong_idle', 'huang_hit', 'huang_idle', 'hong_lose', 'huang_lose']],
  Fx_ui_shiwangzhenbabianpao: ['effect', ['ertijiao', 'feitianshixiang']],
  Fx_ui_shiwangzhenbabaohu: ['effect', ['start']],
  Fx_ui_shiwangzhenbaxiuqiu: ['effect', ['xiuqiu1_bz', 'xiuqiu1_idle', 'xiuqiu1_open', 'xiuqiu2_bz', 'xiuqiu2_idle']],
} as const satisfies Record<string, readonly [folder: string, clips: readonly string[], variant?: 'jt']>;

/**
 * `as const` keeps folders, clips and events as literal types, and `satisfies` checks the shape of
 * the rows without widening them. If the table were annotated with the Record type instead, names
 * and clips would become plain `string`, and the types below could derive nothing from them.
 */
type Catalogue = typeof catalogue;
type EffectName = keyof Catalogue;

/**
 * The part before the first colon, or the whole text if there is none: 'lv3:hit:sd_ExerceseZhen'
 * gives 'lv3', 'idle' stays 'idle'. A union is handled member by member. It must cut at the same
 * place as the `split` in `makeEntry`, or the typed keys would differ from the real ones.
 */
type ClipName<Text> = Text extends `${infer Clip}:${string}` ? Clip : Text;
/**
 * Everything after the first colon, as a union: 'lv3:hit:sd_ExerceseZhen' gives 'hit' |
 * 'sd_ExerceseZhen'. A text without a colon gives `never`, so that its clip gets no event keys.
 */
type EventsOf<Text> = Text extends `${string}:${infer Events}` ? Parts<Events> : never;
/**
 * Splits off one piece per step and recurses on the rest, until no colon is left and the remaining
 * text is itself the last piece.
 */
type Parts<Text> = Text extends `${infer First}:${infer Rest}` ? First | Parts<Rest> : Text;

/**
 * With the default `string` there are no events to extract, which leaves a clip with just its
 * name. Code that handles clips in general can take this form, since the specific ones are
 * assignable to it.
 */
type EffectClip<Text = string> = { readonly name: string } & {
  /**
   * Each event becomes a key of its own: 'start:show' gives `evt_show` with the name 'show', and
   * asking for an event that the text does not list fails to compile. `time` is optional because
   * `makeEntry` never fills it in, so a reader has to cope with undefined.
   */
  readonly [Event in EventsOf<Text> & string as `evt_${Event}`]: { readonly name: Event; readonly time?: number };
};

/** Path of a skeleton. Entries also have their clips as `ani_<clip>`. */
export interface SpineEntry {
  /**
   * Only the folder, such as 'spine/effect', shared by all entries in it; `name` tells which
   * skeleton is meant.
   */
  readonly path: string;
  /** The variant with Chinese writing, or empty. */
  readonly pathJt: string;
  /**
   * Same as the key in the catalogue.
   */
  readonly name: string;
  /**
   * Filled or empty together with `pathJt`, so testing one of the two is enough.
   */
  readonly nameJt: string;
}

/**
 * Joins the fixed fields with one key per clip of this effect. An empty clip list, as for
 * Fx_hanzhao, adds no keys and leaves the fixed fields alone.
 */
type EffectEntry<Name extends EffectName = EffectName> = SpineEntry & {
  /**
   * The key uses the clip name only, while the value receives the whole text, because the events
   * are still needed there: 'start:sd_datie' becomes `ani_start`, which holds `evt_sd_datie`.
   */
  readonly [Text in Catalogue[Name][1][number] as `ani_${ClipName<Text> & string}`]: EffectClip<Text>;
};

/**
 * Runtime counterpart of `EffectEntry`: turns one row of the catalogue into a pair for
 * `Object.fromEntries`. The compiler does not compare the two, since the entry is built as a loose
 * record, so a change to the key prefixes or to the splitting has to be made in both places.
 */
const makeEntry = ([name, [folder, clips, variant]]: [string, readonly [string, readonly string[], 'jt'?]]) => {
  // Also the base of the variant's path: Fx_ui_moli gets 'spine/effect' and 'spine/effect_jt',
  // whereas Fx_hanzhao has 'spine/skillEffect' for both and differs only by the name
  // 'Fx_hanzhao_jt'.
  const path = `spine/${folder}`;
  // The variant fields start as empty strings, so they exist on every entry and can be tested
  // without a check for undefined. Clip keys cannot overwrite these fields, as they all begin with
  // `ani_`.
  const entry: Record<string, unknown> = { path, pathJt: '', name, nameJt: '' };
  // The variant of the skill name banner is in the same folder.
  if (variant) Object.assign(entry, { pathJt: folder === 'skillEffect' ? path : `${path}_jt`, nameJt: `${name}_jt` });
  // The order of the clips has no effect on the result, but a clip listed twice would keep only
  // its last text, events included.
  for (const text of clips) {
    // Without a colon `events` is an empty array, and the clip below ends up with its name alone.
    const [clip, ...events] = text.split(':');
    // For 'lv3:hit:sd_ExerceseZhen' this stores, under `ani_lv3`, the name 'lv3' plus `evt_hit`
    // and `evt_sd_ExerceseZhen`, each an object with the bare event name.
    entry[`ani_${clip}`] = {
      name: clip,
      ...Object.fromEntries(events.map((event) => [`evt_${event}`, { name: event }])),
    };
  }
  return [name, entry];
};

/** The catalogue: `SpineData.instance.Fx_ui_moli.ani_lv1.name`. */
export class SpineData {
  /**
   * Null until `instance` is first read. The mapped type ties each name to its own clips, so a
   * clip of another effect is rejected.
   */
  static _instance: { readonly [Name in EffectName]: EffectEntry<Name> } | null = null;

  /**
   * Builds all entries on the first read and returns the same objects from then on. They are
   * read-only by type but not frozen, so a write forced past the compiler would reach every user.
   */
  static get instance() {
    // `Object.fromEntries` yields `any` here, which is why the result fits the precise type
    // without a cast and without being checked against it.
    SpineData._instance ??= Object.fromEntries(Object.entries(catalogue).map(makeEntry));
    return SpineData._instance!;
  }

  /**
   * For names that are known only at runtime. The result offers just the fixed fields; the typed
   * clip keys need access by literal name through `instance`.
   */
  static find(name: string) {
    // The first cast merely lets a plain string serve as an index. The second brings back the case
    // that the first one hides: a name like 'Fx_none' has no entry and gives undefined, which
    // callers must handle.
    return SpineData.instance[name as EffectName] as SpineEntry | undefined;
  }
}
