/**
 * What an operator of the game fills in. Empty hosts and pages switch off what needs them. Where applications send
 * reports of errors stands in `src/platform/shell/services.ts`.
 */
export const settings = {
  /** Roots of the resource hosts, with "https://" and the closing "/". */
  mainHost: '',
  backupHost: '',
  testHost: '',

  /** Root of the login server, without a "/" at its end. Empty: in a browser the page's own server. */
  loginRoot: '',
  /** For applications until their version file names one. Empty: the page's own server, for tests. */
  testLoginRoot: '',
  /** For applications whose version file cannot be read. */
  fallbackLoginRoot: '',
  /** Further login servers for browsers, by the name that the page parameter "remot" gives. */
  loginRoots: {} as Record<string, string>,

  googleShopUrl: '',
  iosShopUrl: '',

  /** An account that gets updates under test, besides those on the login server's white list. */
  testAccount: 0,
  /** A mini-game's id, its pictures for entry and invitations, and its account for advertisements. */
  miniGame: { appId: '', enterImage: '', shareImage: '', adSource: 0, adKey: '' },

  /** Of the crash reporter in Android applications. */
  crashReporterId: '',
  /** The overseas publisher's: the game's id, and the class of his Android plugin with its path. */
  publisherAppId: '',
  publisherClass: '',
};
