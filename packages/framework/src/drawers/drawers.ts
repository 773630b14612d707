import { inject } from '../injector/injector';
import { DrawerManager } from './drawer-manager';

export {
  type DrawerClosedEvent,
  DrawerManager,
  DrawerOpener,
  drawerTargets,
} from './drawer-manager';
export { askBeforeStateChanges, askToLeavePage } from './leaving';
export type { DrawerCloseRequest, DrawerLifecycle, DrawerTarget } from './lifecycle';
export type { OpenDrawer } from './open-drawer';
export { OpenDrawerContext, useDrawer } from './use-drawer';

/**
 * The context with which each drawer is opened. A manifest adds its own drawers, so that the type
 * of the context is checked:
 *
 *     declare module '@vandrel/framework/drawers' {
 *       interface DrawerContexts { 'vandrel.app.payroll.drawer.checkDetail': { newJob?: Job } }
 *     }
 */
// biome-ignore lint/suspicious/noEmptyInterface: manifests fill it, which only an interface allows.
export interface DrawerContexts {}
export type DrawerId = keyof DrawerContexts | (string & {});
export type DrawerContext<I> = I extends keyof DrawerContexts ? DrawerContexts[I] : any;
export interface DrawerPush<I = string> {
  incomingDrawerContext?: DrawerContext<I>;
}

/** Opens a drawer above the current one, which is visible again afterwards. */
export function openDrawer<const I extends DrawerId>(id: I, context: DrawerContext<I>): void {
  const drawers = inject(DrawerManager);
  void drawers.pushDrawer(id, drawers.getCurrentDrawerDirectiveId() ?? 'appDrawer', {
    incomingDrawerContext: context,
  });
}
