import { renderHook } from '@testing-library/react';
import { expect, test } from 'vitest';
import type { SheetTemplateItem } from '../../core/records';
import { useFollowingCopy } from './workingCopy';

test('a template that is opened again while its last screen still slides away is not emptied', () => {
  const stored: SheetTemplateItem[] = [{ id: 'general', type: 'section', label: 'General' }];
  const open = () => renderHook(() => useFollowingCopy('attic', stored)[0].items);
  const closing = open();
  const opened = open();
  closing.unmount();
  expect(opened.result.current).toEqual(stored);
});
