/** The tables of `BSDK` that callers read. */
// biome-ignore format: a table
export const constants = {
  ENV: { Development: 'Dev', Test: 'Test', Production: 'Prod' },
  LogType: { Ali: 1, TGA: 2, STD: 4, Platform: 8 },
  EventType: {
    Track: 'track', UserSet: 'user_set', UserSetOnce: 'user_setOnce', UserAdd: 'user_add', UserUnset: 'user_unset',
    UserDel: 'user_del',
  },
  NoticeType: { Text: 1, Image: 2, TextAndImage: 3, Scroll: 4, ScrollAndText: 5, ScrollAndImage: 6, All: 7 },
  SMSCodeType: { Login: 'login', Register: 'register', ResetPass: 'resetPass', Binding: 'binding' },
  QQScene: { Friend: 0, Space: 1 },
  WXScene: { Session: 0, Timeline: 1, Favorite: 2, SpecifiedSession: 3 },
  QQMicroAppType: { Test: 1, Release: 3 },
  WXMicroAppType: { Release: 0, Development: 1, Experience: 2 },
  MicroProgramType: { Release: 0, Development: 1, Experience: 2 },
  BindPlatformType: {
    WX: 'app-we', QQ: 'app-qq', Mobile: 'app-mobile', Apple: 'app-apple', Facebook: 'app-facebook', Google: 'app-google',
  },
  AddicationType: { QuitGame: 0, SwitchAccount: 1 },
  SwitchStatus: { Opened: 1, Closed: 0, NotConfigured: -1 },
  NetworkType: { WiFi: 'wifi', Cellular: '4g', Unknown: 'unknown' },
  NotifyRepeatType: { NoRepeat: 0, Year: 1, Month: 2, Day: 3, Hour: 4, Minute: 5 },
  ApmPostArea: { Default: 0, Taiwan: 1, Asia: 2, US: 3 },
  OverseasCustomerType: { QiYu: 'qiyu', WorkOrder: 'workOrder' },
  VibrateType: { Short: 0, Long: 1 },
  ChannelGameInfoType: { Sever: 'server', Role: 'role', Level: 'level', Entry: 'entry' },
  TapTapMomentsType: {
    Open: 'open_dynamic', Request: 'request_dynamic', Entre: 'entre_dynamic_scene', Close: 'close_dynamic_scene',
  },
} as const;
