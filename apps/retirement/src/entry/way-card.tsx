import { useText } from '@vandrel/framework/locale';
import { QuonNavContainer } from '@vandrel/quon/react/nav-container';
import { testId } from '@vandrel/quon/test-ids';
import { pageOf, type RetirementPageId } from '../shared/pages';
import { openPage } from '../shared/ways';
import { ids } from './ids';

/** The way to another page of the plan. */
export function WayCard({ id }: { id: RetirementPageId }) {
  const text = useText();
  return (
    <QuonNavContainer data-testid={testId(ids.RETIREMENT_DASHBOARD.WAY, id)} onQuonEventNavContainerAction={() => openPage(id)}>
      <span slot="caption">{text(pageOf(id).label)}</span>
    </QuonNavContainer>
  );
}
