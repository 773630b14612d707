import './picture-editor.css';
import { cropToFile } from '@vandrel/zarnet/crop-to-file';
import { ZrtFormError } from '@vandrel/zarnet/react/form-error';
import { ZrtImageCropper } from '@vandrel/zarnet/react/image-cropper';
import { useLayoutEffect, useRef, useState } from 'react';
import { useOwnText } from '../texts/texts';
import { type FileLimits, type FileRefusal, QelFilePicker } from './file-picker';
import { type KitProps, outerProps } from './kit-props';

export interface QelPictureEditorProps extends Omit<KitProps, 'children'>, Pick<FileLimits, 'accept' | 'maxSizeMb'> {
  /** What the picture is, for a screen reader: a key or a ready text. */
  label: string;
  /** Of the result, in pixels. */
  width?: number;
  height?: number;
  /** It is shown round. */
  isRound?: boolean;
  /** What can be seen through stays so, as around a logo. It takes more room than a photo needs. */
  keepsTransparency?: boolean;
  /** All of it is shown, made smaller where it is larger than width or height. Nobody chooses a part. */
  isWhole?: boolean;
  /** With the part that is chosen, and the file that it is from; with nothing once the picture is taken off again. */
  onChange(picture: File | undefined, from?: File): void;
  /** It says that a file cannot be used, in these words. */
  onRefuse?(fault: FileRefusal): void;
}

/** A picture from a file, of which people choose the part that is shown. Until they do, it is the middle. */
export function QelPictureEditor({
  label,
  width = 320,
  height = 320,
  isRound,
  keepsTransparency,
  isWhole,
  accept = 'image/*',
  maxSizeMb,
  onChange,
  onRefuse,
  ...outer
}: QelPictureEditorProps) {
  const own = useOwnText();
  const [file, setFile] = useState<File>();
  const [isUnreadable, setIsUnreadable] = useState(false);
  const latest = useRef<File>(undefined);

  // A photo has nothing to see through.
  const typeFor = ({ type }: File) => (keepsTransparency && type !== 'image/jpeg' ? 'image/png' : 'image/jpeg');

  const take = async ([chosen]: readonly File[]) => {
    // At once, or the former picture could be saved while the new one is still being read.
    if (latest.current) onChange(undefined);
    latest.current = chosen;
    setFile(undefined);
    setIsUnreadable(false);
    if (!chosen) return;
    const picture = await pictureIn(chosen, { width, height }, typeFor(chosen), isWhole);
    if (latest.current !== chosen) return;
    setFile(picture && (isWhole ? picture : chosen));
    setIsUnreadable(!picture);
    if (picture) onChange(picture, chosen);
    else onRefuse?.({ caption: own('qel.core.upload.noPicture'), message: '' });
  };
  return (
    <div {...outerProps('qel-picture-editor', outer)}>
      <QelFilePicker
        label={label}
        accept={accept}
        maxSizeMb={maxSizeMb}
        onFiles={take}
        onRemove={() => void take([])}
        onRefuse={onRefuse}
      />
      {isUnreadable && <ZrtFormError role="alert">{own('qel.core.upload.noPicture')}</ZrtFormError>}
      {file && isWhole && <Preview picture={file} />}
      {file && !isWhole && (
        <ZrtImageCropper
          file={file}
          cropWidth={width}
          cropHeight={height}
          circle={isRound}
          imageType={typeFor(file)}
          onZrtEventCropperCrop={({ detail }) => onChange(detail, file)}
        />
      )}
    </div>
  );
}

function Preview({ picture }: { picture: File }) {
  const image = useRef<HTMLImageElement>(null);
  useLayoutEffect(() => {
    const address = URL.createObjectURL(picture);
    image.current!.src = address;
    return () => URL.revokeObjectURL(address);
  }, [picture]);
  return <img ref={image} alt="" />;
}

interface Size {
  width: number;
  height: number;
}

/** All of it, or its middle. Nothing for what is no picture. */
async function pictureIn(file: File, size: Size, type: string, isWhole = false): Promise<File | undefined> {
  const picture = await createImageBitmap(file).catch(() => undefined);
  if (!picture) return undefined;
  const { width, height } = picture;
  const across = width / size.width;
  const down = height / size.height;
  const scale = isWhole ? Math.max(across, down, 1) : Math.min(across, down);
  const box = isWhole ? { width, height } : { width: size.width * scale, height: size.height * scale };
  const made = isWhole ? { width: Math.max(1, Math.round(width / scale)), height: Math.max(1, Math.round(height / scale)) } : size;
  const cut = cropToFile(picture, { x: (width - box.width) / 2, y: (height - box.height) / 2, ...box }, made, file.name, type);
  picture.close();
  return cut;
}
