/*
 * Shows the header of a stage with title, description and action, and as a skeleton.
 */
import { StageHeader } from '@vandrel/quon/view/stage-header';
import { ZrtButton } from '@vandrel/zarnet/react/button';
import type { Page } from '../page';

export const page: Page = {
  states: {
    'With everything': () => (
      <StageHeader
        headerTitle="Outstanding approvals"
        headerDescription="12 time cards need your approval."
        actions={<ZrtButton data-variant="primary">Approve all</ZrtButton>}
      />
    ),
    // The title is passed while loading too, so both states describe the same header.
    Loading: () => <StageHeader headerTitle="Outstanding approvals" isSkeleton />,
  },
};
