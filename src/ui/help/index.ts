export { RollTest } from './RollTest';
export { Bold, BR, Bullet, Code, Italic, Link, Paragraph, Point, StrikeThrough } from './spans';
