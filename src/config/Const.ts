/** Ids and numbers that the code itself names. */
export class Const {
  /**
   * `as const` gives each number its own literal type and makes it read-only for the compiler;
   * nothing is frozen at run time. `Exp` and `YueLi` are also written out as 4010030 and 4010040
   * in world.test.ts, so a change to either number has to be made there too.
   */
  static readonly ItemId = {
    Coin: 4010010,
    Diamond: 4010020,
    Exp: 4010030,
    YueLi: 4010040,
    BeginFestScore: 4010100,
    FuYuanScore: 4010110,
    boxi_tzl: 4010220,
    Food: 4020010,
    Coal: 4020020,
    peiYuanDan: 4020030,
    GaiMingKa: 4020050,
    JinSi: 4020200,
    TianChanSi: 4020210,
    YanWuLing: 4020220,
    XiaoHuanDan: 4020230,
    DaHuanDan: 4020240,
    ShuJian: 4020250,
    BanBuDian: 4020260,
    Yxl: 4020270,
    TianJiLingJian: 4020300,
    TianJiLingJue: 4020310,
    TianJiLingNei: 4020320,
    TianJiLingShen: 4020330,
    exercise_zhen: 4110010,
    exercise_lei: 4110020,
    exercise_gun: 4110030,
    exercise_niwan: 4110040,
  } as const;

  static readonly activityIds = {
    NormalPay: 20030,
    LeiChong: 20080,
    LeiTian: 20090,
    BeginFest: 30020,
    Qianzuan_xufei: 30060,
    Qianzuan_duanzao: 30070,
    Qianzuan_youli: 30080,
    Qianzuan_zhaixin: 30090,
    Qianzuan_xunfang: 30100,
    Qianzuan_xiuwei: 30110,
  } as const;

  /**
   * The compiler checks the names, not the numbers: an id that matches no row still compiles, and
   * a look-up by key in `Config` then returns null.
   */
  static readonly shopItemsIds = {
    ChaoZhiFree: 100070010,
    ZiXuanFree: 100080010,
    KaiFuQingDianFree: 100100010,
    FuYuanXianYuanFree: 100110410,
    LeiChongFree: 100110420,
    LeiTianFree: 100110430,
  } as const;

  static readonly paymentIds = {
    cardMonth1: 10290,
    cardMonth2: 10300,
    cardLife: 10310,
    Juobaopan_yin: 10320,
    Juobaopan_jin: 10330,
  } as const;

  /** @contract */
  static readonly BargainItemCount = 4;
  /** Seconds. */
  static readonly GangBargainCD = 21600;
  /** @contract */
  static readonly GangHelpMaxCount = 999;
  /** @contract */
  static readonly GangHelpSubCD = 300000;
  /**
   * A readonly number needs no `as const`: its type is already the literal 10.
   */
  static readonly GangMaxBeHelpCount = 10;
  /** @contract */
  static readonly GangBossRoalDuration = 3600;
  /** @contract */
  static readonly GangFirstBossId = 190020;
  /** @contract */
  static readonly GangBossRoundLimit = 15;
  /** @contract */
  static readonly GangTodayJoinLimit = 50;
}
