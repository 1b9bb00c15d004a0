/** What an operator of the game fills in. Empty hosts and pages switch off what needs them. */
export const settings = {
  /** Roots of the resource hosts, with "https://" and the closing "/". */
  mainHost: '',
  backupHost: '',
  testHost: '',
  googleShopUrl: '',
  iosShopUrl: '',
};
