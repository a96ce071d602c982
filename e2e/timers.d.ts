/**
 * Where a browser's types stand beside Node's, a timer is a number. The server's code, which journeys import, knows
 * only Node and does more with one.
 */
interface Number extends NodeJS.Timeout, NodeJS.Immediate {}
