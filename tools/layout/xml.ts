import { SaxesParser } from 'saxes';

/** An element of a layout file, with the place where it stands. */
export interface Element {
  tag: string;
  attrs: Record<string, string>;
  children: Element[];
  text: string;
  file: string;
  line: number;
}

/** What is wrong with a layout, and where. */
export interface Problem {
  file: string;
  line: number;
  reason: string;
  /** The game runs all the same. */
  mild?: boolean;
}

/** Reads a file of one or more elements. */
export function parseXml(source: string, file: string, report: (problem: Problem) => void): Element[] {
  const parser = new SaxesParser({ fragment: true, position: true });
  const top: Element = { tag: '', attrs: {}, children: [], text: '', file, line: 1 };
  const open = [top];
  let line = 1;
  let broken = false;
  parser.on('error', (error) => {
    if (!broken) report({ file, line: parser.line, reason: error.message.replace(/^[\d:]+ /, '') });
    broken = true;
  });
  parser.on('opentagstart', () => {
    line = parser.line;
  });
  parser.on('opentag', ({ name, attributes }) => {
    const element = { tag: name, attrs: attributes as Record<string, string>, children: [], text: '', file, line };
    open.at(-1)!.children.push(element);
    open.push(element);
  });
  parser.on('closetag', () => {
    const element = open.pop()!;
    element.text = tidy(element.text);
  });
  parser.on('text', (text) => {
    open.at(-1)!.text += text;
  });
  parser.write(source).close();
  return broken ? [] : top.children;
}

/** Drops indentation and the empty lines around a text; a line break, or `\n`, stays one. */
function tidy(text: string) {
  if (!text.trim()) return '';
  const lines = text.trim().split('\n');
  return lines
    .map((line) => line.trim())
    .join('\n')
    .replaceAll('\\n', '\n');
}
