import { useController } from '@vandrel/framework/controller';
import { appContext } from '@vandrel/framework/global-state';
import { inject } from '@vandrel/framework/injector';
import { QelSkeleton } from '@vandrel/framework/kit/skeleton';
import { QelBackLink } from '@vandrel/framework/kit/trail';
import { QelZrtLazyload } from '@vandrel/framework/kit/zrt-lazyload';
import { observed } from '@vandrel/framework/observed';
import type { Place } from '@vandrel/framework/place';
import { SubappManager } from '@vandrel/framework/subapps';
import { openTab } from '@vandrel/time/admin-stage';
import { observer } from 'mobx-react-lite';

/**
 * The changes that the user may make. The time off calendar passes them, under one of these two
 * names.
 */
interface BatchContext {
  FAT?: object;
  BatchActionsFAT?: object;
}

class BatchActionsController {
  /** Missing until the application gets its context. */
  loadArguments: readonly [{ FAT: object | undefined }] | undefined = undefined;

  constructor() {
    observed(this);
  }

  connect({ id }: Place) {
    const load = async (_: unknown, context: unknown) =>
      this.takeContext(appContext<BatchContext>(context));
    return inject(SubappManager).registerSubapp(this, { id, load });
  }

  /** Keeps the earlier rights if the user comes back without a context. */
  private takeContext(context: BatchContext | undefined) {
    if (!context && this.loadArguments) return;
    this.loadArguments = [{ FAT: context?.BatchActionsFAT ?? context?.FAT }];
  }
}

const toTimeOff = { title: 'vandrel.app.time.admin.tab.TIME_OFF', open: () => openTab('TIME_OFF') };

/** The application that changes time off for many employees at once, with a back link. */
export const BatchActionsStage = observer(function BatchActionsStage() {
  const { loadArguments } = useController(() => new BatchActionsController());
  return (
    <>
      <QelBackLink otherwise={toTimeOff} />
      {loadArguments ? (
        <QelZrtLazyload component="BatchActionHomeApp" loadArguments={loadArguments} />
      ) : (
        <QelSkeleton />
      )}
    </>
  );
});
