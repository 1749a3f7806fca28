export * from './bridge';
export * from './call-bar';
export * from './call-bar-element';
export * from './call-bar-state';
export * from './desktop-notifications';
export * from './navigation';
export * from './toasts';
export * from './web-page';
