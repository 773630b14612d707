import { QelAlert } from '@vandrel/framework/kit/alert';
import { QelButton } from '@vandrel/framework/kit/button';
import { useText } from '@vandrel/framework/locale';
import { usePlace } from '@vandrel/framework/place';
import { UserInfoHelper } from '@vandrel/framework/user';
import { openAppWithTrail } from '@vandrel/framework/way-back';
import type { Key } from '../texts/en';

/**
 * The product that a company needs for this, and the id of its application. The application is
 * listed in the firm's registry.
 */
const generalLedger = { product: 'GENERAL_LEDGER', application: 'GENERAL_LEDGER_HTML' };

interface LedgerNoticeProps {
  /** The kind of records that were added. */
  kind:
    | 'jobcostings'
    | 'laborassignments'
    | 'locations'
    | 'organizations'
    | 'payitems'
    | 'positions'
    | 'taxes';
  names: readonly string[];
  onDismiss(): void;
}

/**
 * Says that new records are booked to the default accounts until the user chooses others. Only for
 * companies with a General Ledger.
 */
export function LedgerNotice({ kind, names, onDismiss }: LedgerNoticeProps) {
  const text = useText<Key>();
  const { company } = usePlace();
  const [first] = names;
  const { helper } = UserInfoHelper;
  const hasLedger = company && helper.clientHasProduct(company.displayId, generalLedger.product);
  if (first === undefined || !hasLedger) return null;
  const isOne = names.length === 1;
  const canOpen =
    helper.getApplicationInfoForApplicationId(generalLedger.application) !== undefined;
  return (
    <QelAlert
      status="SUCCESS"
      header={`vandrel.app.company.gl.title.${isOne ? 'singular' : 'plural'}.${kind}` satisfies Key}
      text={
        isOne
          ? 'vandrel.app.company.gl.text.singular'
          : (`vandrel.app.company.gl.text.plural.${kind}` satisfies Key)
      }
      args={[isOne ? first : names.length]}
      onDismiss={onDismiss}
    >
      <p>
        {text(
          canOpen
            ? 'vandrel.app.company.gl.access.action'
            : 'vandrel.app.company.gl.noAccess.action',
        )}
      </p>
      {canOpen && (
        <QelButton
          kind="tertiary"
          size="small"
          text="vandrel.app.company.gl.goToGl"
          onClick={() =>
            openAppWithTrail('company.settings.title', { app: generalLedger.application })
          }
        />
      )}
    </QelAlert>
  );
}
