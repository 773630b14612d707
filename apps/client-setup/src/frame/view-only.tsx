import type { ComponentType } from 'react';

/** For whoever may look at what a task holds, but not change it. The way on stands below it. */
export const viewOnly = (View: ComponentType) =>
  function ViewOnly() {
    return (
      <fieldset className="setup-view-only" disabled>
        <View />
      </fieldset>
    );
  };
