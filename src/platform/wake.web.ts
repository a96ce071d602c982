import type { WatchSleep } from './contracts';

/** Milliseconds. The timers of a hidden page come once a minute: only a longer silence was sleep. */
const ASLEEP = 70_000;
const TICK = 3_000;

/** All who hold connections, the cloud client among them, open new ones when the network goes and comes. */
const renewConnections = () => {
  for (const name of ['offline', 'online']) window.dispatchEvent(new Event(name));
};

/** Only some browsers tell which network it is. */
const getNetwork = () => (navigator as { connection?: EventTarget & { type?: string } }).connection;

export const watchSleep: WatchSleep = () => {
  let last = Date.now();
  let type = getNetwork()?.type;
  const look = () => {
    const [now, current] = [Date.now(), getNetwork()?.type];
    if (navigator.onLine && (now - last > ASLEEP || current !== type)) renewConnections();
    [last, type] = [now, current];
  };
  const timer = setInterval(look, TICK);
  getNetwork()?.addEventListener('change', look);
  return () => {
    clearInterval(timer);
    getNetwork()?.removeEventListener('change', look);
  };
};
