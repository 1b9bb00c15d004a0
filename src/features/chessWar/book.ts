import { timer } from '../../engine';
import { ask, GameServerSenderNew } from '../../net';
import { openPanel, type PanelKey } from '../../ui';

type Request = 'chessWarArrayingInfo' | 'chessWarGangList' | 'chessWarStageTimeInfo' | 'chessWarStageScoreInfo';

/** The contest is in this stage, and others have moved in it. */
function come(stage: number) {
  GameServerSenderNew.execGm('GmEvent', `chessWar&${stage}`);
  if ([3, 5, 7].includes(stage)) GameServerSenderNew.execGm('GmChessWar', 'crowd');
}

const at = (stage: number, key: PanelKey) => () => {
  come(stage);
  openPanel(key);
};

/** What the main screen asks for opens over it, once the news of the stage are there. */
const atMain = (stage: number, request: Request) => () => {
  come(stage);
  openPanel('PanelChessWarMain');
  timer.once(200, () => ask(request));
};

/** How the picture book opens screens that need more than their name. */
export const scenes = {
  PanelChessWarMain: at(3, 'PanelChessWarMain'),
  PanelChessWarFight: at(3, 'PanelChessWarFight'),
  PanelChessWarAward: at(8, 'PanelChessWarAward'),
  PanelChessWarRank: at(5, 'PanelChessWarRank'),
  PanelChessWarGift: at(3, 'PanelChessWarGift'),
  PanelChessWarPrepare: atMain(2, 'chessWarArrayingInfo'),
  PanelChessWarInfo: atMain(3, 'chessWarGangList'),
  PanelChessWarShow: atMain(3, 'chessWarStageTimeInfo'),
  PanelChessWarResult: atMain(7, 'chessWarStageScoreInfo'),
};
