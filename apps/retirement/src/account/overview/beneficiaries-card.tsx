import { initials } from '@vandrel/core/person-name';
import { openDialog } from '@vandrel/framework/dialogs';
import { QelAvatar } from '@vandrel/framework/kit/avatar';
import { QelButton } from '@vandrel/framework/kit/button';
import { QelCard } from '@vandrel/framework/kit/card';
import { useText } from '@vandrel/framework/locale';
import { testId } from '@vandrel/quon/test-ids';
import type { Beneficiary } from '../../shared/account-records';
import { ids } from '../ids';
import type { Key } from '../texts/en';
import {
  type BeneficiaryGroup,
  groupByLevel,
  nameOf,
  relationshipOf,
  shareText,
} from './beneficiaries';
import { BeneficiaryDetails } from './beneficiary-details';

const id = ids.BENEFICIARIES_CARD;
const prefixes = {
  primary: id.PRIMARY_PREFIX,
  secondary: id.SECONDARY_PREFIX,
  other: id.OTHER_PREFIX,
};

const openDetails = (data: readonly Beneficiary[]) =>
  void openDialog(BeneficiaryDetails, data, { width: 560, closeByDocument: true });

/** Shows who gets the money if the employee dies. */
export function BeneficiariesCard({ beneficiaries }: { beneficiaries: readonly Beneficiary[] }) {
  const text = useText<Key>();
  const hasBeneficiaries = beneficiaries.length > 0;
  return (
    <QelCard
      autoId={id.CARD}
      header="retirement.beneficiariesCard.title"
      headerActions={
        hasBeneficiaries && (
          <QelButton
            kind="tertiary"
            size="small"
            autoId={id.MORE}
            text="retirement.beneficiariesCard.more"
            onClick={() => openDetails(beneficiaries)}
          />
        )
      }
    >
      {hasBeneficiaries ? (
        groupByLevel(beneficiaries).map((group) => (
          <Group key={group.level ?? ''} level={group.level} beneficiaries={group.beneficiaries} />
        ))
      ) : (
        <p>{text('retirement.beneficiariesCard.none')}</p>
      )}
    </QelCard>
  );
}

function Group({ level, beneficiaries }: BeneficiaryGroup) {
  const text = useText<Key>();
  const idOf = (...parts: string[]) => testId(prefixes[level ?? 'other'], ...parts);
  return (
    <section className="retirement-beneficiaries">
      {level && (
        <h3 data-testid={idOf('header')}>{text(`retirement.beneficiariesCard.${level}`)}</h3>
      )}
      <ul className="retirement-beneficiary-cards">
        {beneficiaries.map((one) => (
          <li key={one.beneficiaryId}>
            <span data-testid={idOf('avatar', one.beneficiaryId)}>
              <QelAvatar size="small" initials={initials(one.givenName, one.surname)} />
            </span>
            <span>
              <strong data-testid={idOf('name', one.beneficiaryId)}>{nameOf(one)}</strong>
              <small data-testid={idOf('subtext', one.beneficiaryId)}>
                {level ? `${relationshipOf(one)} - ${shareText(one, level)}` : relationshipOf(one)}
              </small>
            </span>
          </li>
        ))}
      </ul>
    </section>
  );
}
