/*
 * Shows the card of pay adjustments with fixed rows in place of a server. While the module loads,
 * it registers the manifest and loads a screen from it; the states then render the card with a
 * context whose account answers with the given rows.
 */
import { manifest } from '@vandrel/app-time-cards/manifest';
import { PayAdjustmentsCard } from '@vandrel/app-time-cards/pay-adjustments';
import { addManifests, findScreen } from '@vandrel/framework/manifests';
import type { TimeAccount } from '@vandrel/time/account';
import type { PersonAdjustment } from '@vandrel/time/person-adjustments';
import type { Page } from '../page';

/**
 * The total fits the formula: 41.5 miles at 0.725 make 30.0875, rounded to 30.09.
 */
const miles: PersonAdjustment = {
  PayAdjustmentDataID: 1,
  PayAdjustmentID: 1,
  PayAdjustmentDate: '2026-03-09T00:00:00',
  PayAdjustmentType: 'Mileage',
  Notes: '',
  Unit: 41.5,
  PayAdjustmentUnitLabel: 'miles',
  Rate: 0.725,
  Total: 30.09,
  UseFormula: true,
  HashCode: '1',
  IsBuyout: false,
  IsAcknowledged: false,
  IsLockedOrClosed: false,
  LaborLevels: [],
  LocationDetail: null,
  SelectedOrgID: -1,
  SelectedJCID: -1,
  SelectedLDID: -1,
};
/**
 * A fixed amount instead of a formula. Unit and rate are still those of the mileage, as the spread
 * copies them.
 */
const bonus = {
  ...miles,
  PayAdjustmentDataID: 2,
  PayAdjustmentType: 'Referral bonus',
  UseFormula: false,
  Total: 250,
  IsAcknowledged: true,
};
/**
 * Null amounts stand for hidden ones, unlike a total of 0. The copies get their own
 * PayAdjustmentDataID, so that rows shown together stay distinct.
 */
const hiddenAdjustment = { ...miles, PayAdjustmentDataID: 3, Rate: null, Total: null };
const lockedAdjustment = {
  ...miles,
  PayAdjustmentDataID: 4,
  IsLockedOrClosed: true,
  IsLocked: true,
};

// Has to run before the lookup below, which otherwise finds no screen and throws. The await holds
// back whatever imports this module until the screen is loaded.
addManifests(manifest);
// This also loads the texts.
await findScreen('components', 'PayAdjustmentDetailsView')!.load();

function Adjustments({ rows }: { rows: readonly PersonAdjustment[] }) {
  const list = {
    StatusCode: 200,
    IsFullyLockedOrClosedDateRange: false,
    ClosedThruDate: '2026-02-28T23:59:59',
    PayAdjustments: rows,
  };
  // The account has nothing but call, which gives the same answer whatever it is asked. The cast
  // hides this from the type checker, so a card that uses another member fails at run time.
  const context = {
    account: { call: async () => list } as unknown as TimeAccount,
    preference: { PreferenceID: 1 },
    access: {
      HasFullAccess: true,
      FeatureAccessTemplateDetails: [],
      FeatureAccessTemplateDetailSettings: [],
    },
    person: { UserID: 1, FirstName: 'Mathieu', LastName: 'Dubois' },
    period: { from: '2026-03-02', to: '2026-03-15' },
    lockOn: () => undefined,
    // Resolves without a new list, so the rows stay as they were passed.
    onChange: async () => undefined,
  };
  return <PayAdjustmentsCard context={context} />;
}

export const page: Page = {
  states: {
    'Two weeks': () => <Adjustments rows={[miles, bonus, lockedAdjustment]} />,
    'Hidden amounts': () => <Adjustments rows={[hiddenAdjustment]} />,
    None: () => <Adjustments rows={[]} />,
  },
};
