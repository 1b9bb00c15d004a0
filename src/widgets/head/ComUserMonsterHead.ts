/*
 * Gives the monster's view the whole behaviour of `ComUserHead`, unchanged.
 */
import { ComUserHead } from './ComUserHead';

export class ComUserMonsterHead extends ComUserHead {}
