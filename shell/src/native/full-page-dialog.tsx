import './full-page-dialog.css';
import { type DialogHandle, type DialogProps, IVandrelDialogService } from '@vandrel/framework/dialogs';
import { inject } from '@vandrel/framework/injector';
import { ZrtButton } from '@vandrel/zarnet/react/button';
import type { ReactNode } from 'react';
import { phoneText } from './texts';

interface FullPageDialogOptions {
  title: string;
  /** It has nothing to do with what the page shows, and stays when that changes. */
  isForPage?: boolean;
  name: string;
  children: ReactNode;
}

/** Covers the page until its user closes it. */
export const openFullPageDialog = ({ name, isForPage, ...data }: FullPageDialogOptions): DialogHandle<string> =>
  inject(IVandrelDialogService).open({
    view: FullPageDialog,
    data,
    name,
    isForPage,
    appendClassName: 'phone-cover',
    plain: true,
    closeByEscape: true,
  });

/** Closed at its foot: notes that come and go lie over its head. */
function FullPageDialog({ data: { title, children }, hide }: DialogProps<FullPageDialogOptions>) {
  return (
    <div className="phone-cover-page">
      <h2 data-vndlautoid="pdf-title">{title}</h2>
      <div className="phone-cover-body" data-vndlautoid="viewer">
        {children}
      </div>
      <ZrtButton onClick={() => hide()}>{phoneText('close')}</ZrtButton>
    </div>
  );
}
