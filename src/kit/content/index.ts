/*
 * Gathers the content classes for import from one place, and ties each to the kind name under
 * which the builder knows it. `registerContent` also hands on the screen that text fields need.
 */
import type { Screen } from '../../engine';
import { registerKind, registerScroll } from '../core/build';
import { ProgressBar } from './bar';
import { Button } from './button';
import { ComboBox } from './combo';
import { showFieldsOn } from './field';
import { Graph } from './graph';
import { Image } from './image';
import { TextInput } from './input';
import { Label } from './label';
import { List } from './list';
import { findPicture, Loader } from './loader';
import { RichText } from './rich';
import { ScrollPane } from './scroll';
import { Slider } from './slider';
import { TextField } from './text';

export { asMarkup, escapeMarkup, markup } from './markup';
export {
  Button,
  ComboBox,
  findPicture,
  Graph,
  Image,
  Label,
  List,
  Loader,
  ProgressBar,
  RichText,
  ScrollPane,
  Slider,
  TextField,
  TextInput,
};

/** Tells the builder the kinds that show something. */
export function registerContent(screen?: Screen) {
  registerKind('text', TextField);
  registerKind('rich', RichText);
  registerKind('input', TextInput);
  registerKind('image', Image);
  registerKind('loader', Loader);
  registerKind('graph', Graph);
  registerKind('list', List);
  registerKind('label', Label);
  registerKind('button', Button);
  registerKind('bar', ProgressBar);
  registerKind('slider', Slider);
  registerKind('combo', ComboBox);
  // Scrolling is no kind of its own: a pane is made for an owner that already exists, hence a
  // function instead of a class.
  registerScroll((owner, data) => new ScrollPane(owner, data));
  // Without a screen this also drops one set earlier; inputs can then still be focused, but
  // `PageField.open` gives them no field to type in.
  showFieldsOn(screen);
}
