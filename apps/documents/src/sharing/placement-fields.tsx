import type { Key } from '../texts/en';
import type { Placement } from './distribution';
import { Setting, Tick } from './setting';

const prefix = 'vandrel.app.docmanagement.components.documentPlacementComponent';

interface PlacementFieldsProps {
  value: Placement;
  /** Why the document can't be a task for new employees. Missing or false if it can. */
  notForNewWorkers?: Key | false;
  isReadOnly?: boolean;
  onChange(value: Placement): void;
}

export function PlacementFields({
  value,
  notForNewWorkers,
  isReadOnly,
  onChange,
}: PlacementFieldsProps) {
  return (
    <Setting title="documents.placement.title" required isReadOnly={isReadOnly} autoId={prefix}>
      <Tick
        text="documents.placement.onboarding"
        value={value.onboarding}
        disabledReason={notForNewWorkers}
        autoId={`${prefix}.onboardingCheckbox`}
        onChange={(onboarding) => onChange({ ...value, onboarding })}
      />
      <Tick
        text="documents.placement.myDocuments"
        value={value.myDocuments}
        disabledReason={notForNewWorkers && value.myDocuments && 'documents.placement.onlyHere'}
        autoId={`${prefix}.myDocumentsCheckbox`}
        onChange={(myDocuments) => onChange({ ...value, myDocuments })}
      />
    </Setting>
  );
}
