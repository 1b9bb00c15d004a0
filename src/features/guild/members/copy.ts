import { HostTools, toast } from '../../../app';

/** Puts a text into the clipboard, and says so once it is there. */
export const copy = (text = '') => HostTools.copyTxt(text, () => toast('复制成功'));
