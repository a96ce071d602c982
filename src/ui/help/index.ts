export { RollTest } from './RollTest';
export { BR, Bullet } from './spans';
