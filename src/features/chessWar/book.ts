import { ask } from '../../net';
import { openPanel } from '../../ui';

type Request = 'chessWarArrayingInfo' | 'chessWarGangList' | 'chessWarStageTimeInfo' | 'chessWarStageScoreInfo';

/** What the main screen asks for opens over it. */
const atMain = (request: Request) => () => openPanel('PanelChessWarMain', () => void ask(request));

/** How the picture book opens screens that need more than their name. */
export const scenes = {
  PanelChessWarPrepare: atMain('chessWarArrayingInfo'),
  PanelChessWarInfo: atMain('chessWarGangList'),
  PanelChessWarShow: atMain('chessWarStageTimeInfo'),
  PanelChessWarResult: atMain('chessWarStageScoreInfo'),
};
