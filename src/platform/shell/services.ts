/**
 * Where the SDK's reports and questionnaires go, for the release and for tests: roots with "https://" and without a "/"
 * at the end. They stand in the order of the report areas (`ApmPostArea`). An empty one switches off what needs it.
 */
export const services = {
  logs: Array.from({ length: 4 }, () => ({ release: '', test: '' })),
  questionnaires: Array.from({ length: 4 }, () => ({ release: '', test: '' })),
  /** The first labels of the platform's own hosts, which reports count apart from the game's. */
  platformHosts: [] as string[],
};

/** The address of the log service, or an empty text. */
export function logAddress(area: number, isTest: boolean) {
  const root = services.logs[area]?.[isTest ? 'test' : 'release'];
  return root && root + (area ? '/wxlog/api/v1/apmlog' : '/apm/api/v1/collect');
}
