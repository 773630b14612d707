import { QelButton } from '@vandrel/framework/kit/button';
import { FieldFrame } from '@vandrel/framework/kit/field';
import { useText } from '@vandrel/framework/locale';
import type { ZrtInputContainer } from '@vandrel/zarnet/input-container';
import { observer } from 'mobx-react-lite';
import { useEffect, useId, useRef, useState } from 'react';
import { longestNote, type PunchClockController } from './punch-clock-controller';
import type { Key } from './texts/en';

/** A note for the manager who checks the hours. It is sent with the next punch. */
export const PunchNote = observer(function PunchNote({ clock }: { clock: PunchClockController }) {
  const text = useText<Key>();
  const id = useId();
  const [isOpen, setIsOpen] = useState(false);
  const area = useRef<HTMLTextAreaElement>(null);
  const { note, isNoteTooLong } = clock;
  useEffect(() => {
    // The field was just opened. It can only get the focus after it is drawn.
    if (isOpen)
      void area.current
        ?.closest<ZrtInputContainer>('zrt-input-container')
        ?.updateComplete.then(() => area.current?.focus());
  }, [isOpen]);
  if (!isOpen && !note) {
    return (
      <QelButton
        kind="tertiary"
        size="small"
        icon="editing-pencil"
        text="app.time.punch.addNote"
        autoId="punchClock.addNote"
        className="punch-clock-note"
        onClick={() => setIsOpen(true)}
      />
    );
  }
  return (
    <FieldFrame
      id={id}
      label="app.time.punch.note"
      message={isNoteTooLong && text('app.time.punch.noteTooLong', longestNote, note.length)}
      className="punch-clock-note"
    >
      <textarea
        ref={area}
        id={id}
        rows={2}
        value={note}
        aria-invalid={isNoteTooLong}
        aria-describedby={isNoteTooLong ? `${id}-error` : undefined}
        data-vndlautoid="punchClock.note"
        onChange={({ target }) => clock.writeNote(target.value)}
        // Keeps the field open when the user deletes the text, so that they can write a new one.
        onFocus={() => setIsOpen(true)}
        onBlur={() => setIsOpen(false)}
      />
    </FieldFrame>
  );
});
