export { Config } from './Config';
export { Const } from './Const';
export type * from './generated/tables';
