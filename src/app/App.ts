import { clock, host, log, pageVersion, random, storage } from '../engine';
import { calls } from './calls';
import { settings } from './settings';

type Name = string | number;

const platforms = { browser: 'mine', wechat: 'wechat', android: 'ANDROID', ios: 'IOS', else: 'else' };

/** Address of a picture whose name is all that differs; without a name there is none. */
const image =
  (folder: string, { end = '', ext = '.png' } = {}) =>
  (name: Name) =>
    name === '' ? '' : App.resBasePath + folder + name + end + App.getImgExt(ext) + App.resSubVerStr;

/** An icon lies in the package `ZIcon` under the last part of its path. */
const icon = (path: string) => `ui://ZIcon/${path.slice(path.lastIndexOf('/') + 1)}`;

/** Where the client runs, which version it is, and where every resource lives. */
export class App {
  static isCnRMB = true;
  /** On WeChat the login says whether this is a released version. */
  static isReleaseVersion = false;
  /** A resource base that the version file gives to one client version. */
  static wxVerResBasePath = '';
  /** Remote textures are loaded in their ASTC form. */
  static astcModle = false;
  static resBaseUrlUseMainUrl = true;
  static _resVer = '38';
  static loginServerId?: Name;
  static useRoleId?: Name;

  /** Sent to the servers as well. */
  static get platform() {
    return platforms[host.kind];
  }

  /** In a browser the client is the developers' build. */
  static get isDebug() {
    return host.kind === 'browser';
  }

  /** @contract */
  static get googleShopUrl() {
    return settings.googleShopUrl;
  }

  /** @contract */
  static get iosShopUrl() {
    return settings.iosShopUrl;
  }

  static getClientVersion() {
    const version = storage.get('ClientVersion') || storage.get('ApkVersion');
    return version || (host.kind === 'browser' && pageVersion()) || '-';
  }

  static getShareArg() {
    return App.loginServerId ? `skey=${App.loginServerId}-${App.useRoleId}-${calls.data?.roleId() ?? ''}` : '';
  }

  static get bvWxResDomain() {
    if (!App.isReleaseVersion) return settings.testHost;
    return App.resBaseUrlUseMainUrl ? settings.mainHost : settings.backupHost;
  }

  static get resBasePath() {
    if (host.kind !== 'wechat') return 'bundle://localRemoteRes';
    return App.wxVerResBasePath || `${App.bvWxResDomain}korvel/${App.isReleaseVersion ? 'wx_r1' : 'wx_v1'}`;
  }

  static get resSubVerStr() {
    return `?h=${App._resVer}`;
  }

  /** Takes an extension or a whole path. */
  static getImgExt(text: string) {
    return App.astcModle ? text.replace('.png', '.astc').replace('.jpg', '.astc') : text;
  }

  static get VerSerUrl() {
    const file = { android: 'ver_ser', ios: 'ver_ser_ios' }[host.kind as string];
    return file ? `${settings.mainHost}korvel_hotUpdate/${file}.json?t=${clock.now()}` : '';
  }

  static get wxVerSerFilePath() {
    const time = clock.now() - 1731496582068;
    return `${settings.testHost}korvel/ver_ser_wx.json?v=${time}|${Math.floor(1000 * random())}`;
  }

  /** Address of a bundle of UI packages on WeChat; it also decides between ASTC and source textures. */
  static getFguiResBundlePath(name: string) {
    const version = storage.get('fguiVersion');
    App.astcModle = !['devtools', 'windows', 'mac'].includes(host.os);
    return `${App.bvWxResDomain}korvel/bundle${version ? `/${version}` : ''}/${App.astcModle ? 'astc' : 'src'}/${name}`;
  }

  static getResPath(path: string, ext = '.png') {
    return /^(item|equip)Icon\//.test(path) ? icon(path) : image('/', { ext })(path);
  }
  static readonly getItemIconPath = icon;
  static readonly getResEquipIconPath = icon;

  static readonly getBgPath = image('/bg/', { ext: '.jpg' });
  static getRealmBgImg(name: Name, big?: boolean) {
    return image('/bg/jian', { end: big ? '' : '_s', ext: '.jpg' })(name);
  }
  static readonly getResRoleHeadImage = image('/head/');
  static readonly getResRoleSquareHeadImage = image('/headSquare/', { ext: '.jpg' });
  /** @contract */
  static readonly getResRoleBodyImage = image('/roleImg/');
  /** @contract */
  static readonly getResKungfuIcon = image('/kungfuIcon/');
  static readonly getResKungfuSchoolBg = image('/schoolBg/');
  static readonly getResMonsterHead = image('/monsterIcon/');
  static readonly getResArmorIcon = image('/armorIcon/');
  static readonly getFriendsImgHead = image('/friendsImg/', { end: '_head', ext: '.jpg' });
  static readonly getFriendsImgBody = image('/friendsImg/', { end: '_body', ext: '.jpg' });
  static readonly getFriendsImgFull = image('/friendsImg/', { end: '_full', ext: '.jpg' });
  /** @contract */
  static readonly getGangBossImg = image('/gangBoss/');
  static readonly getGangFlagImg = image('/factionFlagImg/');
  static readonly getNewSysImg = image('/acitivity/jianghuIcon/');
  /** @contract */
  static readonly getActBgImg = image('/acitivity/activityBg/');
  static readonly getActYuanBaoImg = image('/acitivity/payNormalIcon/');
  static readonly getRankRoleImg = image('/roleImgRank/');
  /** @contract */
  static getRankRoleFullImg(name: Name, kind: Name) {
    return App.getRankRoleImg(`${name}_full_${kind}`);
  }
  static getRankRoleHalfImg(name: Name, kind: Name) {
    return App.getRankRoleImg(`${name}_half_${kind}`);
  }
  static readonly resCuZhiImgPath = image('/cuzhi/');
  static readonly resMeridiansImgPath = image('/meridians/');
  static readonly resMeridiansImgPathLanguage = image('/meridians/');
  /** @contract */
  static readonly resTRXImgPath = image('/tongRen/');
  static readonly getZhuJianIcon = image('/zhujian/');
  /** @contract */
  static readonly getZhuJianIconTxt = image('/zhujian/', { end: '_txt' });
  static readonly getRealmImg = image('/realm/', { end: '_jt' });
  /** @contract */
  static readonly getRealmImgMin = image('/realm/');

  static getResRoleHeadImage_Round_headID(id: number) {
    const name = calls.data?.headName(id);
    return name ? App.getResRoleHeadImage(name) : '';
  }
  /** @contract */
  static getResRoleHeadImage_Square_headID(id: number) {
    const name = calls.data?.headName(id);
    return name ? App.getResRoleSquareHeadImage(name) : '';
  }

  /** The name carries its own extension. */
  static getSoundPath(name: string) {
    return App.file(`/sound/${name}`);
  }
  /** @contract */
  static getGoToGameClubBtnPath() {
    return App.file('/ui/zh/huo_28.png');
  }
  /** @contract */
  static getGoToGameClubBtnPath_1() {
    return App.file('/wxyouxiquan/gfdp.jpg');
  }
  /** @contract */
  static getGoToGameClubBtnPath_2() {
    return App.file('/wxyouxiquan/sxjs.jpg');
  }
  /** @contract */
  static get ysxyTextPath() {
    return App.agreement('ysxy');
  }
  /** @contract */
  static get yhxyTextPath() {
    return App.agreement('yhxy');
  }

  // Folders of skeletons; the loader adds file names and version.
  static get resRolePath() {
    return `${App.resBasePath}/spine/role`;
  }
  static get resItemAni() {
    return `${App.resBasePath}/spine/itemAni`;
  }
  static get resSkillEffectPath() {
    return `${App.resBasePath}/spine/skillEffect`;
  }
  static get spineEffectPath() {
    return `${App.resBasePath}/spine/effect`;
  }
  static get spineGuidePath() {
    return `${App.resBasePath}/spine/guide`;
  }
  static get spineFightScenePath() {
    return `${App.resBasePath}/spine/fightScene`;
  }
  static get luanJianFengRoleAniPath() {
    return `${App.resBasePath}/spine/role_lunjf`;
  }
  static get headRectAniPath() {
    return `${App.resBasePath}/spine/touxiangkuang`;
  }
  static get resCuZhiSpinePath() {
    return `${App.resBasePath}/spine/cuzhi`;
  }

  /** Later addresses go to the other resource host: a failed main or test host to the backup, the backup back to the main one. */
  static onLoadRemoteError(error: { message?: string; name?: string } = {}) {
    if (!error.message) {
      App.resBaseUrlUseMainUrl = !App.resBaseUrlUseMainUrl;
      return;
    }
    const failed = [settings.mainHost, settings.testHost].some(
      (root) => root && error.message!.includes(hostName(root)),
    );
    log.warn(`资源加载错误,切换到${failed ? '备用' : '正式'}资源域名`, error.message);
    App.resBaseUrlUseMainUrl = !failed;
  }

  private static file(path: string) {
    return App.resBasePath + path + App.resSubVerStr;
  }

  private static agreement(name: string) {
    const native = host.kind === 'android' || host.kind === 'ios';
    return native ? `${App.resBasePath}/text/${name}_android.txt` : App.file(`/text/${name}_wx.txt`);
  }
}

const hostName = (root: string) => root.replace(/^\w+:\/\//, '').replace(/\/.*/, '');
