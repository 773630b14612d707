import { findScreen } from '@vandrel/framework/manifests';
import { HrHeader } from './header';
import { useStage } from './hr-stage';

/**
 * Loads a view of another application by its ID. It gets our header, and a function to open other
 * views by their ID.
 */
export async function loadHostedView(id: string) {
  const View = await findScreen('components', id)!.load();
  return function Hosted() {
    const { steps, open } = useStage();
    return <View Header={HrHeader} of={steps.place.subjectId} open={open} />;
  };
}
