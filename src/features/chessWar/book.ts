import { timer } from '../../engine';
import { ask, GameServerSenderNew } from '../../net';
import { openPanel, type PanelKey } from '../../ui';

type Request = 'chessWarArrayingInfo' | 'chessWarGangList' | 'chessWarStageTimeInfo' | 'chessWarStageScoreInfo';

/** The contest is in this stage, and others have moved in it; goes on once the news of that are there. */
function come(stage: number, then: () => void) {
  GameServerSenderNew.execGm('GmEvent', `chessWar&${stage}`);
  if ([3, 5, 7].includes(stage)) GameServerSenderNew.execGm('GmChessWar', 'crowd');
  timer.once(200, then);
}

const at = (stage: number, key: PanelKey) => () => come(stage, () => openPanel(key));

/** What the main screen asks for opens over it. */
const atMain = (stage: number, request: Request) => () =>
  come(stage, () => openPanel('PanelChessWarMain', () => void ask(request)));

/** How the picture book opens screens that need more than their name. */
export const scenes = {
  PanelChessWarMain: at(3, 'PanelChessWarMain'),
  PanelChessWarFight: at(3, 'PanelChessWarFight'),
  PanelChessWarAward: at(3, 'PanelChessWarAward'),
  PanelChessWarRank: at(3, 'PanelChessWarRank'),
  PanelChessWarGift: at(3, 'PanelChessWarGift'),
  PanelChessWarPrepare: atMain(2, 'chessWarArrayingInfo'),
  PanelChessWarInfo: atMain(3, 'chessWarGangList'),
  PanelChessWarShow: atMain(3, 'chessWarStageTimeInfo'),
  PanelChessWarResult: atMain(7, 'chessWarStageScoreInfo'),
};
