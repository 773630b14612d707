import type { ProductAssignment } from '@vandrel/company/products';
import { IconButton } from '@vandrel/framework/kit/icon-button';
import { QelCardList, QelRow } from '@vandrel/framework/kit/rows';
import { useText } from '@vandrel/framework/locale';
import { withLazyloadBoundary } from '@vandrel/quon/view/lazyload-boundary';
import type { FundingKey } from './texts/en';

const kindTexts = {
  ORGANIZATION: 'company.funding.organization',
  LOCATION: 'company.funding.location',
} as const satisfies Record<ProductAssignment['kind'], FundingKey>;

interface AssignmentsTableProps {
  assignments: readonly ProductAssignment[];
  /** Missing if the user can't change the assignments. */
  onRemove?(assignment: ProductAssignment): void;
}

export function AssignmentsTable({ assignments, onRemove }: AssignmentsTableProps) {
  const text = useText<FundingKey>();
  return (
    <QelCardList>
      {assignments.map((assignment) => {
        const { kind, id, name = id } = assignment;
        return (
          <QelRow key={`${kind} ${id}`} className="company-assignment">
            <span>
              {name}
              <small>{text(kindTexts[kind])}</small>
            </span>
            {onRemove && (
              <IconButton
                icon="cross-close"
                label={text('company.funding.removeOne', name)}
                onClick={() => onRemove(assignment)}
              />
            )}
          </QelRow>
        );
      })}
    </QelCardList>
  );
}

export const CltPrdCnfOrgsLocationsAssignmentsTable = withLazyloadBoundary<
  AssignmentsTableProps,
  [AssignmentsTableProps]
>(AssignmentsTable, { mapLoadToProps: (props) => props });
