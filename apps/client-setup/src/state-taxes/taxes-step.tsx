import type { WorkingCompany } from '@vandrel/company/identity';
import { Action } from '@vandrel/framework/action';
import { useController } from '@vandrel/framework/controller';
import { GlobalStateService } from '@vandrel/framework/global-state';
import { inject } from '@vandrel/framework/injector';
import { QelButton } from '@vandrel/framework/kit/button';
import { QelCard } from '@vandrel/framework/kit/card';
import { QelMessages } from '@vandrel/framework/kit/messages';
import { QelSkeleton } from '@vandrel/framework/kit/skeleton';
import type { Place } from '@vandrel/framework/place';
import { keepScreenState, keptScreenState } from '@vandrel/framework/way-back';
import { observer } from 'mobx-react-lite';
import { useTask } from '../frame/task';
import { loadSetupTaxesPageContext } from './setup-taxes-page-context';

const messageArea = 'setup.stateTaxes';
/** The name of the screen state that remembers that the tax page was opened. */
const hasOpened = 'stateTaxesOpened';

class StateTaxes {
  readonly opening = new Action(() => this.open(), messageArea);
  private place: Place | undefined = undefined;

  constructor(private readonly company: WorkingCompany) {}

  connect(place: Place) {
    this.place = place;
    // If the user comes back with the browser's back button, the tax page doesn't open again,
    // because the user wants to go further back.
    if (!keptScreenState(hasOpened, place)) void this.opening.run();
    return () => {
      this.place = undefined;
    };
  }

  private async open() {
    const { place } = this;
    const context = await loadSetupTaxesPageContext(this.company, place!.id);
    // The user may have left the page in the meantime.
    if (!this.place) return;
    keepScreenState(hasOpened, place!, true);
    await inject(GlobalStateService).setState({ app: 'StateAndLocalTaxes' }, context);
  }
}

/**
 * The task for state and local taxes. It opens the company's tax page, which leads back to the
 * activities.
 */
export const TaxesStep = observer(function TaxesStep() {
  const { company } = useTask();
  const { opening } = useController(() => new StateTaxes(company));
  return (
    <>
      <QelMessages id={messageArea} />
      {opening.isRunning ? (
        <QelSkeleton autoId="vandrel.cso.payroll.stateAndLocalTaxesView.loading" />
      ) : (
        <QelCard
          header="setup.stateTaxes.place"
          description="setup.stateTaxes.place.text"
          actions={
            <QelButton
              kind="primary"
              text="setup.stateTaxes.open"
              onClick={() => void opening.run()}
            />
          }
        />
      )}
    </>
  );
});
