/*
 * Checks the address that `getPublicHost` gives for named, wildcard and IPv6 hosts, with made-up
 * network interfaces so that the result does not depend on the machine.
 */
import type { NetworkInterfaceInfo } from 'node:os';
import { expect, test } from 'vitest';
import { getPublicHost } from './publicHost';

test('what others are sent names this machine as they can find it', () => {
  const address = (family: string, internal: boolean, text: string) =>
    ({ family, internal, address: text }) as NetworkInterfaceInfo;
  // An internal IPv4 and an outside IPv6 address come before the expected one, so both conditions
  // of the search are tested.
  const network = () => ({
    lo: [address('IPv4', true, '127.0.0.1')],
    eth0: [address('IPv6', false, 'fe80::1'), address('IPv4', false, '192.168.1.5')],
  });
  const cases: [host: string, expected: string][] = [
    ['localhost', 'localhost'],
    ['0.0.0.0', '192.168.1.5'],
    ['::', '192.168.1.5'],
    ['10.0.0.7', '10.0.0.7'],
    ['fd00::7', '[fd00::7]'],
  ];
  // The host stands on both sides so that a failure shows which case broke.
  for (const [host, expected] of cases)
    expect([host, getPublicHost(host, network)]).toEqual([host, expected]);
  expect(getPublicHost('0.0.0.0', () => ({}))).toBe('localhost');
});
