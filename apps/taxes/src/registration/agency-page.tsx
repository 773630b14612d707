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

/** Lets the user replace the company's number, after a confirmation. */
class NumberReplacement {
  /** True while the page asks the user to confirm. */
  isAsking = false;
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
  ask(): void {
    this.isAsking = true;
  }
  cancel(): void {
    this.isAsking = false;
  }

  private async replace() {
    const { registration } = this;
    const { agencyId, taxpayerIdNumber: shownNumber } = registration.agency!;
    const key = { caid: this.caid, agencyId };
    const readNumber = async () => {
      const { taxpayerIdNumber } = await taxAgencies.one(key);
      return taxpayerIdNumber;
    };
    const isDeleted = async () => {
      const number = await readNumber();
      return !number;
    };
    const currentNumber = await readNumber();
    if (normalizeNumber(currentNumber) === normalizeNumber(shownNumber)) {
      await ensureSaved(() => taxAgencies.deleteNumber(key), isDeleted);
    } else {
      // A colleague has changed or removed the number.
      await registration.agencies.reload();
      if (currentNumber) {
        registration.updateAgency({ taxpayerIdNumber: currentNumber });
        throw objection('qel.core.edit.theirs', currentNumber);
      }
    }
    // Not awaited, because the action is finished with the confirmation.
    void registration.steps.open(agencyId, 'guide');
  }
}

export const AgencyPage = observer(function AgencyPage({ canChange }: PageProps) {
  const text = useText<Key>();
  const registration = useRegistration();
  const agency = registration.agency!;
  const { taxpayerIdNumber: number, fiskon } = agency;
  const replacement = useController(() => new NumberReplacement(registration));
  const { isAsking, canReplace, replacing } = replacement;
  return (
    <div className="taxes-registration-step" data-testid={id}>
      <QelMessages id={id} autoId={`${id}.error`} />
      {isAsking ? (
        <QelCard
          header="taxes.registration.replaceTitle"
          actions={
            <>
              <QelButton
                text="taxes.registration.keep"
                disabled={replacing.isRunning}
                onClick={replacement.cancel}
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
                onClick={replacement.ask}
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
