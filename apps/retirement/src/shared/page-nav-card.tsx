import { openApp } from '@vandrel/framework/global-state';
import { useText } from '@vandrel/framework/locale';
import { QuonNavContainer } from '@vandrel/quon/react/nav-container';
import { testId } from '@vandrel/quon/test-ids';
import { ids } from './ids';
import { pageOf, type RetirementPageId } from './pages';

interface PageNavCardProps {
  id: RetirementPageId;
  /** A text key or a text. */
  description?: string;
  context?: object;
}

export function PageNavCard({ id, description, context }: PageNavCardProps) {
  const text = useText();
  return (
    <QuonNavContainer
      data-testid={testId(ids.WAY, id)}
      onQuonEventNavContainerAction={() => openApp(id, context)}
    >
      <span slot="caption">{text(pageOf(id).label)}</span>
      {description && <span slot="description">{text(description)}</span>}
    </QuonNavContainer>
  );
}
