/**
 * Draws a roadway as SVG, with the repeated bolts computed as path data. Each `x` gives a line
 * from the roof at 70 up to 22 and a plate 14 wide across its foot: 60 becomes `M60 70V22M53
 * 70h14`.
 */
const bolts = [60, 100, 140, 180, 220, 260].map(x => `M${x} 70V22M${x - 7} 70h14`).join('')
/**
 * Each `y` serves both walls: 100 draws from 40 out to 8 and from 280 out to 312.
 */
const sides = [100, 140, 180].map(y => `M40 ${y}H8M40 ${y - 7}v14M280 ${y}h32M280 ${y - 7}v14`).join('')

/** The section of a roadway with its roof bolts, side bolts and two cables. */
export const boltPattern = `<svg xmlns="http://www.w3.org/2000/svg" width="960" height="660" viewBox="0 0 320 220" fill="none" font-family="sans-serif" font-size="9">
  <path fill="#F1F4F8" d="M0 0h320v220H0z"/>
  <path fill="#fff" stroke="#39424E" stroke-width="2" d="M40 70h240v130H40z"/>
  <path stroke="#3470FF" stroke-width="2" d="${bolts}${sides}"/>
  <path stroke="#E5484D" stroke-width="2" d="M120 70V4M200 70V4"/>
  <path stroke="#8A94A0" d="M60 84h40M60 80v8M100 80v8M40 210h240M40 206v8M280 206v8"/>
  <text x="80" y="97" text-anchor="middle" fill="#39424E">800</text>
  <text x="160" y="192" text-anchor="middle" fill="#39424E">4800</text>
  <text x="160" y="140" text-anchor="middle" fill="#3470FF">锚杆 φ22×2400</text>
  <text x="160" y="156" text-anchor="middle" fill="#E5484D">锚索 φ21.8×7300</text>
</svg>`
