import './picture-editor.css';
import { picturePart } from '@vandrel/zarnet/picture-part';
import { ZrtFormError } from '@vandrel/zarnet/react/form-error';
import { ZrtImageCropper } from '@vandrel/zarnet/react/image-cropper';
import { useRef, useState } from 'react';
import { useOwnText } from '../texts/texts';
import { QelFilePicker } from './file-picker';
import { type KitProps, outerProps } from './kit-props';

export interface QelPictureEditorProps extends Omit<KitProps, 'children'> {
  /** What the picture is, for a screen reader: a key or a ready text. */
  label: string;
  /** Of the result, in pixels. */
  width?: number;
  height?: number;
  /** It is shown round. */
  isRound?: boolean;
  /** With the part that is chosen; with nothing once the picture is taken off again. */
  onChange(picture: File | undefined): void;
}

/** A picture from a file, of which people choose the part that is shown. Until they do, it is the middle. */
export function QelPictureEditor({ label, width = 320, height = 320, isRound, onChange, ...outer }: QelPictureEditorProps) {
  const own = useOwnText();
  const [file, setFile] = useState<File>();
  const [isUnreadable, setIsUnreadable] = useState(false);
  const latest = useRef<File>(undefined);

  const take = async ([chosen]: readonly File[]) => {
    latest.current = chosen;
    setFile(undefined);
    setIsUnreadable(false);
    const middle = chosen && (await middleOf(chosen, width, height));
    if (latest.current !== chosen) return;
    setFile(middle && chosen);
    setIsUnreadable(chosen !== undefined && !middle);
    onChange(middle);
  };
  return (
    <div {...outerProps('qel-picture-editor', outer)}>
      <QelFilePicker label={label} accept="image/*" onFiles={take} onRemove={() => void take([])} />
      {isUnreadable && <ZrtFormError role="alert">{own('qel.core.upload.wrongKind')}</ZrtFormError>}
      {file && (
        <ZrtImageCropper
          file={file}
          cropWidth={width}
          cropHeight={height}
          circle={isRound}
          onZrtEventCropperCrop={({ detail }) => onChange(detail)}
        />
      )}
    </div>
  );
}

/** Nothing for what is no picture. */
async function middleOf(file: File, width: number, height: number): Promise<File | undefined> {
  const picture = await createImageBitmap(file).catch(() => undefined);
  if (!picture) return undefined;
  const scale = Math.min(picture.width / width, picture.height / height);
  const part = { width: width * scale, height: height * scale };
  const [x, y] = [(picture.width - part.width) / 2, (picture.height - part.height) / 2];
  const middle = picturePart(picture, { x, y, ...part }, { width, height }, file.name);
  picture.close();
  return middle;
}
