/*
 * Runs a small wizard for booking a trip. One Trip object per booking is shared by the steps: the
 * form writes its title, and the step rules read title and isAbroad from it. It is changed in
 * place, so a change to it renders nothing by itself.
 */
import { useController } from '@vandrel/framework/controller';
import { EditForm } from '@vandrel/framework/edit-form';
import { QelField } from '@vandrel/framework/kit/field';
import { EditStep, QelSteps, StepFoot } from '@vandrel/framework/kit/steps';
import { Steps } from '@vandrel/framework/steps';
import { useState } from 'react';
import type { Page } from '../page';
import { Place } from '../place';

class Trip {
  title = '';
  isAbroad = false;
}
interface StepProps {
  trip: Trip;
}

/**
 * A step with a form. It is saved only if it was changed, and the next step opens only after that
 * has worked.
 */
function Details({ trip }: StepProps) {
  // A trip that arrives with a title starts as stored, one with an empty title does not.
  const edit = useController(
    () =>
      new EditForm({
        start: { title: trip.title },
        isStored: trip.title !== '',
        save: async ({ title }) => {
          // This has to happen before the save resolves, because the fault check of this step
          // reads the title from the trip.
          trip.title = title;
        },
      }),
  );
  return (
    <EditStep edit={edit}>
      {() => (
        <QelField
          {...edit.field('title')}
          label="Where does it lead?"
          required
          error="Enter a place."
        />
      )}
    </EditStep>
  );
}
const Visa = () => <StepFoot />;
const Review = ({ trip }: StepProps) => (
  <>
    <p>{trip.title}</p>
    <StepFoot text="Book it" />
  </>
);

/** Steps that try to begin with the last one, as after a reload. */
const tripSteps = (trip: Trip) =>
  new Steps<'details' | 'visa' | 'review', never, StepProps>({
    views: {
      details: { text: 'Details', load: async () => Details, faults: () => !trip.title },
      visa: { text: 'Visa', load: async () => Visa, isPart: () => trip.isAbroad },
      review: { text: 'Review', load: async () => Review },
    },
    // Without a wish the last step is asked for. With isAbroad and no title, details has a fault
    // and visa is part; with the title Lisbon, details has none and visa is left out.
    enter: (wished = 'review') => wished,
  });

function Booking(known: Partial<Trip>) {
  // The state keeps the first trip, so later props don't replace the object that the steps hold.
  const [trip] = useState(() => Object.assign(new Trip(), known));
  const steps = useController(() => tripSteps(trip));
  return <QelSteps className="zrt-flex" steps={steps} props={{ trip }} />;
}

export const page: Page = {
  states: {
    'With an incomplete step': () => (
      <Place>
        <Booking isAbroad />
      </Place>
    ),
    'Without a step that isn’t needed': () => (
      <Place>
        <Booking title="Lisbon" />
      </Place>
    ),
  },
};
