import type { PDFPage } from '@cantoo/pdf-lib';
import { clamp } from 'es-toolkit';

export interface Rectangle {
  x: number;
  y: number;
  width: number;
  height: number;
}

/**
 * A position on a page as the user sees it: upright, and measured from the upper left corner of the
 * visible area.
 */
export interface PageBox extends Rectangle {
  /** The page number, starting at 1. */
  page: number;
}

type Turn = 0 | 90 | 180 | 270;
/** Returns by how many degrees the page is rotated clockwise when it is shown. */
export const rotationOf = (page: PDFPage): Turn =>
  ((((Math.round(page.getRotation().angle / 90) % 4) + 4) % 4) * 90) as Turn;

/**
 * Returns the visible area of a page in PDF coordinates: from the lower left corner, before
 * rotation.
 */
function visibleAreaOf(page: PDFPage): Rectangle {
  const paper = page.getMediaBox();
  const cropped = page.getCropBox();
  const left = paper.x;
  const right = paper.x + paper.width;
  const bottom = paper.y;
  const top = paper.y + paper.height;
  const x = clamp(cropped.x, left, right);
  const y = clamp(cropped.y, bottom, top);
  const width = clamp(cropped.x + cropped.width, left, right) - x;
  const height = clamp(cropped.y + cropped.height, bottom, top) - y;
  return width > 0 && height > 0 ? { x, y, width, height } : paper;
}

export function pageSizeOf(page: PDFPage): { width: number; height: number } {
  const { width, height } = visibleAreaOf(page);
  return rotationOf(page) % 180 === 0 ? { width, height } : { width: height, height: width };
}

/** Converts PDF coordinates to positions as the user sees them. */
export function toShownRectangle(page: PDFPage, { x, y, width, height }: Rectangle): Rectangle {
  const visibleArea = visibleAreaOf(page);
  const left = x - visibleArea.x;
  const below = y - visibleArea.y;
  const right = visibleArea.width - left - width;
  const above = visibleArea.height - below - height;
  switch (rotationOf(page)) {
    case 0:
      return { x: left, y: above, width, height };
    case 90:
      return { x: below, y: left, width: height, height: width };
    case 180:
      return { x: right, y: below, width, height };
    case 270:
      return { x: above, y: right, width: height, height: width };
  }
}

/** Converts a position as the user sees it to PDF coordinates. */
export function toFileRectangle(page: PDFPage, { x, y, width, height }: Rectangle): Rectangle {
  const visibleArea = visibleAreaOf(page);
  const pageSize = pageSizeOf(page);
  const right = pageSize.width - x - width;
  const below = pageSize.height - y - height;
  switch (rotationOf(page)) {
    case 0:
      return { x: visibleArea.x + x, y: visibleArea.y + below, width, height };
    case 90:
      return { x: visibleArea.x + y, y: visibleArea.y + x, width: height, height: width };
    case 180:
      return { x: visibleArea.x + right, y: visibleArea.y + y, width, height };
    case 270:
      return { x: visibleArea.x + below, y: visibleArea.y + right, width: height, height: width };
  }
}
