import type { Loader } from '../../kit';

/**
 * For views that are used again for other players: nobody is shown with another one's picture while his own is on its
 * way.
 */
export function showAnew(loader: Loader, url: string) {
  if (url !== loader.url) loader.url = '';
  loader.url = url;
}
