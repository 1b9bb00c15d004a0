import { type Area, type LoginRole, NewLoginRunnerData } from '../../net';

const newestFirst = (a: Area, b: Area) => b.id - a.id;
const recommendedFirst = (a: Area, b: Area) => Number(!!b.recommend) - Number(!!a.recommend) || newestFirst(a, b);
const latestFirst = (a: LoginRole, b: LoginRole) => (b.lastLogin ?? 0) - (a.lastLogin ?? 0);

const areaOf = ({ server }: LoginRole) => NewLoginRunnerData.instance.areas.find(({ id }) => id === server);

/** The groups that have servers to show, beginning with that of the newest. */
export const serverGroups = () => [...new Set(shown(NewLoginRunnerData.instance.areas).map(({ group }) => group))];

export const serversIn = (group: string) =>
  shown(NewLoginRunnerData.instance.areas).filter((area) => area.group === group);

/** Where the player has roles, also on servers that are shown no more; the one played last comes first. */
export const ownServers = () => [
  ...new Set([...NewLoginRunnerData.instance.roles].sort(latestFirst).flatMap((role) => areaOf(role) ?? [])),
];

export const roleIn = ({ id }: Area) => NewLoginRunnerData.instance.roles.find(({ server }) => server === id);

/** The one that a player most likely wants, before he has chosen. */
export const usualServer = (): Area | undefined => {
  const data = NewLoginRunnerData.instance;
  const [latest] = [...data.roles].sort(latestFirst);
  if (!latest) return data.getTuiJianServer();
  // The server that he knew may be gone.
  return areaOf(latest) ?? [...data.areas].sort(recommendedFirst)[0];
};

const shown = (areas: Area[]) => areas.filter(({ isShow }) => isShow).sort(newestFirst);
