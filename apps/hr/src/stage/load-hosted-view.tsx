import { findScreen } from '@vandrel/framework/manifests';
import { HrHeader } from './header';
import { useStage } from './hr-stage';

/** A view of another application, by its id: it draws its head with ours, and opens others by theirs. */
export async function loadHostedView(id: string) {
  const View = await findScreen('components', id)!.load();
  return function Hosted() {
    const { steps, open } = useStage();
    return <View Header={HrHeader} of={steps.place.subjectId} open={open} />;
  };
}
