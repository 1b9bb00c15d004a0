import { log, timer } from '../engine';
import { BasePanel } from '../ui';
import type { UI_PanelFontSizeGen } from '../ui/views/Common';

/** A text has its size after so many ms. */
const settling = 10;
const round = (value: number) => Math.round(value * 100) / 100;

/** Measures how wide the game's font draws single characters: the table by which texts are laid out unseen. */
export class PanelFontSizeGen extends BasePanel<UI_PanelFontSizeGen> {
  fontSizeMap: Record<string, number> = {};
  sizeList: number[] = [];
  nowGenSizeIdx = 0;
  nowGenSize = 0;

  protected override onInit() {
    this.addStageClick(this.panel.btnGen, () => this.startGen());
  }

  startGen() {
    this.fontSizeMap = {};
    this.sizeList = written(this.panel.tfSizeList).split(',').map(Number);
    this.nowGenSizeIdx = 0;
    return this.genSizeStart();
  }

  /** Measures one size, then the next one. */
  async genSizeStart(): Promise<void> {
    const { fontSizeMap, sizeList, panel } = this;
    const size = sizeList[this.nowGenSizeIdx];
    this.nowGenSize = size;
    fontSizeMap[`zh_${size}`] = await this.getSize(size, written(panel.tfGenZh)[0]);
    fontSizeMap[`height_${size}`] = panel.tfTestText.height;
    for (const letter of written(panel.tfGenEn).replace(/[\r\n]/g, ''))
      fontSizeMap[`${letter}_${size}`] = await this.getSize(size, letter);
    if (++this.nowGenSizeIdx < sizeList.length) return this.genSizeStart();
    log.info('生成完成：', JSON.stringify(fontSizeMap, null, 4));
  }

  /** The advance of a character: between ten of them no edge counts. */
  async getSize(fontSize: number, letter: string) {
    this.panel.tfTestText.fontSize = fontSize;
    const one = await this.widthOf(letter);
    return round(((await this.widthOf(letter.repeat(11))) - one) / 10);
  }

  private widthOf(text: string) {
    const { tfTestText } = this.panel;
    tfTestText.plainText = text;
    return new Promise<number>((done) => timer.once(settling, () => done(tfTestText.width)));
  }
}

/** An empty input stands for its example. */
const written = ({ text, prompt }: { text: string; prompt: string }) => text || prompt;
