import { Config } from '../../config';
import { DataGuide, onAccountChange } from '../../data';
import { homeDot } from '../../widgets/homeDot';
import { hasArtToRaise, hasTokens } from './hints';
import { forgetNewArts } from './newArts';

/** Martial arts: where they are learned, practised and put to use. */
export function register() {
  homeDot(
    ({ btnGongFa }) => btnGongFa,
    () => hasArtToRaise() || (hasTokens() && !DataGuide.getSysOpenInfo(Config.Data.ConstSysOpenId.Kungfu_BtnToGet)),
  );
  onAccountChange('featureScreens', forgetNewArts);
}
