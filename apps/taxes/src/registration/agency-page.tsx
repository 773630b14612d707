import { Action } from '@vandrel/framework/action';
import { useController } from '@vandrel/framework/controller';
import { objection } from '@vandrel/framework/errors';
import { QelAlert } from '@vandrel/framework/kit/alert';
import { QelButton } from '@vandrel/framework/kit/button';
import { QelCard } from '@vandrel/framework/kit/card';
import { QelMessages } from '@vandrel/framework/kit/messages';
import { useText } from '@vandrel/framework/locale';
import { observed } from '@vandrel/framework/observed';
import type { PlaceInCompany } from '@vandrel/framework/place';
import { observer } from 'mobx-react-lite';
import { taxAgencies } from '../shared/agency-client';
import { AgencyDetailsCard } from '../shared/agency-details-card';
import { ensureSaved } from '../shared/ensure-saved';
import { isPeoClient, normalizeNumber } from './guide';
import { ids } from './ids';
import { type PageProps, type RegistrationController, useRegistration } from './registration';
import type { Key } from './texts/en';
import { isPeoManaged } from './way';

const id = ids.TAX_AGENCY;

class Replacement {
  /** True while the page asks the user to confirm. */
  isAsked = false;
  canReplace = false;
  readonly replacing = new Action(() => this.replace(), id);
  private caid = '';

  constructor(private readonly registration: RegistrationController) {
    observed(this);
  }
  connect({ company }: PlaceInCompany) {
    this.caid = company.caid;
    this.canReplace = !isPeoManaged(this.registration.agency!) && !isPeoClient(company);
  }
  ask(isAsked = true): void {
    this.isAsked = isAsked;
  }

  private async replace() {
    const { registration } = this;
    const { agencyId, taxpayerIdNumber: shown } = registration.agency!;
    const address = { caid: this.caid, agencyId };
    const numberNow = async () => (await taxAgencies.one(address)).taxpayerIdNumber;
    const present = await numberNow();
    if (normalizeNumber(present) !== normalizeNumber(shown)) {
      await registration.agencies.again();
      if (present) {
        registration.take({ taxpayerIdNumber: present });
        throw objection('qel.core.edit.theirs', present);
      }
    } else
      await ensureSaved(
        () => taxAgencies.deleteNumber(address),
        async () => !(await numberNow()),
      );
    // Not awaited, because the action is finished with the confirmation.
    void registration.steps.open(agencyId, 'guide');
  }
}

export const AgencyPage = observer(function AgencyPage({ canChange }: PageProps) {
  const text = useText<Key>();
  const registration = useRegistration();
  const agency = registration.agency!;
  const { taxpayerIdNumber: number, fiskon } = agency;
  const replacement = useController(() => new Replacement(registration));
  const { isAsked, canReplace, replacing } = replacement;
  return (
    <div className="taxes-registration-step" data-testid={id}>
      <QelMessages id={id} autoId={`${id}.error`} />
      {isAsked ? (
        <QelCard
          header="taxes.registration.replaceTitle"
          actions={
            <>
              <QelButton
                text="taxes.registration.keep"
                disabled={replacing.isRunning}
                onClick={() => replacement.ask(false)}
              />
              <QelButton
                kind="primary"
                text="taxes.registration.replaceNow"
                loading={replacing.isRunning}
                autoId={`${id}.replace`}
                onClick={() => void replacing.run()}
              />
            </>
          }
        >
          <p>{text('taxes.registration.replaceText', number)}</p>
          {fiskon?.status === 'ACTIVE' && (
            <QelAlert status="INFORMATION" text="taxes.registration.replacePaid" />
          )}
        </QelCard>
      ) : (
        <QelCard
          autoId={ids.PROVIDED_ID_CARD}
          header="taxes.registration.number"
          headerActions={
            canChange &&
            canReplace && (
              <QelButton
                kind="tertiary"
                text="taxes.registration.replace"
                autoId={`${ids.PROVIDED_ID_CARD}.edit`}
                onClick={() => replacement.ask()}
              />
            )
          }
        >
          <strong className="taxes-id-number">{number ?? text('taxes.registration.peo')}</strong>
          {isPeoManaged(agency) && <p>{text('taxes.registration.peoText')}</p>}
        </QelCard>
      )}
      <AgencyDetailsCard agency={agency} />
    </div>
  );
});
