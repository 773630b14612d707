import { latestCallGuard, OVERTAKEN } from '@vandrel/core/latest-call-guard';
import { logAndSwallow } from '@vandrel/framework/errors';
import { FormManager } from '@vandrel/framework/forms';
import { inject } from '@vandrel/framework/injector';
import { FieldFrame } from '@vandrel/framework/kit/field';
import { FormIdContext } from '@vandrel/framework/kit/form';
import { QelSuggestions } from '@vandrel/framework/kit/suggestions';
import { useText } from '@vandrel/framework/locale';
import { type MapPlace, MapsAdapter } from '@vandrel/framework/maps';
import { observer } from 'mobx-react-lite';
import { useContext, useEffect, useRef, useState } from 'react';
import type { Key } from './texts/en';

interface AddressFieldProps {
  id: string;
  name: string;
  label: string;
  value: string;
  onChange(address: string): void;
  onChoose(place: MapPlace): void;
}

const area = 'app.time.employee.drawers.MileageCalculator.routeEdit.address';
/** How long to wait after typing before the search starts, in milliseconds. */
const pause = 250;

/** A field for an address. It suggests places from the map service. */
export const AddressField = observer(function AddressField({
  id,
  name,
  label,
  value,
  onChange,
  onChoose,
}: AddressFieldProps) {
  const text = useText<Key>();
  const [places, setPlaces] = useState<readonly MapPlace[]>([]);
  const [answers] = useState(() => latestCallGuard());
  const searchTimer = useRef<ReturnType<typeof setTimeout>>(undefined);
  useEffect(
    () => () => {
      clearTimeout(searchTimer.current);
      answers.end();
    },
    [answers],
  );
  const isWrong = inject(FormManager).isWrong(useContext(FormIdContext), name);

  const suggest = async (typed: string) => {
    const search = inject(MapsAdapter)
      .placesLike(typed)
      .catch(logAndSwallow('The map suggests nothing.'));
    const found = await answers.take(search);
    if (found !== OVERTAKEN) setPlaces(found ?? []);
  };
  const type = (typed: string) => {
    onChange(typed);
    clearTimeout(searchTimer.current);
    answers.end();
    if (typed.trim().length < 3) setPlaces([]);
    else searchTimer.current = setTimeout(() => void suggest(typed), pause);
  };
  const choose = (place: MapPlace) => {
    setPlaces([]);
    onChoose(place);
  };
  return (
    <FieldFrame
      className="qel-field"
      id={id}
      label={label}
      required
      message={isWrong && text(`${area}.missing`)}
    >
      <QelSuggestions
        field={id}
        label={text(`${area}.suggested`)}
        options={places.map((place) => ({ id: place.address, name: place.address, place }))}
        onChoose={({ place }) => choose(place)}
      >
        <input
          id={id}
          name={name}
          required
          aria-invalid={isWrong}
          aria-describedby={isWrong ? `${id}-error` : undefined}
          autoComplete="off"
          placeholder={text(`${area}.placeholder`)}
          value={value}
          onChange={({ target }) => type(target.value)}
        />
      </QelSuggestions>
    </FieldFrame>
  );
});
