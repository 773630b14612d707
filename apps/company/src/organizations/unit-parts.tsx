import type { StructureUnit } from '@vandrel/company/structure';
import type { ClientSelectionItem } from '@vandrel/framework/global-state';
import { QelEmptyStateMessage } from '@vandrel/framework/kit/empty-state-message';
import { QelStatusIndicator } from '@vandrel/framework/kit/status-indicator';
import { useText } from '@vandrel/framework/locale';
import { labelOf, parentNameOf, statuses } from './structure-units';
import type { OrgKey } from './texts/en';

/** Returns a general name until the unit is loaded. */
export function useLabel(unit: StructureUnit | undefined): string {
  const text = useText<OrgKey>();
  return unit ? labelOf(unit) : text('entOrg.unit');
}

/**
 * Shows the level of a unit. In a tree, it is hidden from screen readers, because they already read
 * the level.
 */
export function LevelIndicator({ level, isInTree }: { level: number; isInTree?: boolean }) {
  const text = useText<OrgKey>();
  // The number is drawn with CSS, so that it isn't read as a part of the unit's name.
  const props = { className: 'org-level', 'data-level': level };
  return isInTree ? (
    <span {...props} aria-hidden="true" />
  ) : (
    <span {...props} role="img" aria-label={text('entOrg.levelOf', level)} />
  );
}

/** Shows the status of a unit. Active units only show it if `always` is set. */
export function UnitStatus({
  unit: { status = 'ACTIVE' },
  always,
}: {
  unit: StructureUnit;
  always?: boolean;
}) {
  const { text, statusType } = statuses[status] ?? {};
  const isShown = always || status !== 'ACTIVE';
  return isShown && <QelStatusIndicator statusType={statusType} text={text} />;
}

export function ReportsTo({
  unit,
  company,
}: {
  unit: StructureUnit;
  company: ClientSelectionItem;
}) {
  const text = useText<OrgKey>();
  return <small>{text('entOrg.reportsToWhom', parentNameOf(unit, company))}</small>;
}

interface NothingFoundProps {
  searchText: string;
  areTooMany: boolean;
}

/** Shown instead of the search results. */
export const NothingFound = ({ searchText, areTooMany }: NothingFoundProps) =>
  areTooMany ? (
    <QelEmptyStateMessage
      title="entOrg.tooManySearchResults"
      description="entOrg.tooManySearchResultsDesc"
    />
  ) : (
    <QelEmptyStateMessage
      title="entOrg.noSearchResults"
      args={[searchText]}
      description="entOrg.noSearchResultsDesc"
    />
  );
