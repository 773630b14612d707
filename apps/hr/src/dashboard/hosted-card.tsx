import { useController } from '@vandrel/framework/controller';
import { loadOnce } from '@vandrel/framework/load';
import { findScreen } from '@vandrel/framework/manifests';
import { observer } from 'mobx-react-lite';
import { useStage } from '../stage/hr-stage';

/**
 * Shows a card of another application by its ID. Shows nothing if this portal doesn't have that
 * card.
 */
export const HostedCard = observer(function HostedCard({ id }: { id: string }) {
  const { open } = useStage();
  const { load } = useController(() => loadOnce(async () => findScreen('components', id)?.load()));
  const Card = load.value;
  return Card ? <Card open={open} /> : null;
});
