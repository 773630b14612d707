import type { ComponentType } from 'react';

/**
 * Disables all fields of a task, for users who can see the data but not change it. The button to go
 * on is outside the fieldset, and still works.
 */
export const viewOnly = (View: ComponentType) =>
  function ViewOnly() {
    return (
      <fieldset className="setup-view-only" disabled>
        <View />
      </fieldset>
    );
  };
