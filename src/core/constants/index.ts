/** Plain values that app and server share: nothing here may import React, the store or the cloud client. */
export * from './alignment';
export * from './characters';
export * from './environment';
export * from './limits';
export * from './listings';
export * from './messages';
export * from './notifications';
export * from './reports';
export * from './settings';
