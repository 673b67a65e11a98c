/** A sheet of paper as somebody would photograph it, with a heading and what is written on it. */
function sheet(heading: string, ...lines: string[]): string {
  const written = lines
    .map(
      (line, index) => `<text x="64" y="${170 + index * 44}" font-size="20" fill="#333">${line}</text>
    <path stroke="#B8C2CC" d="M64 ${180 + index * 44}h352"/>`,
    )
    .join('')
  return `<svg xmlns="http://www.w3.org/2000/svg" width="720" height="900" viewBox="0 0 480 600" font-family="sans-serif">
    <path fill="#8B6F55" d="M0 0h480v600H0z"/><path fill="#FDFDFB" d="M30 34l416-8 6 542-424 4z"/>
    <text x="240" y="104" font-size="30" text-anchor="middle" fill="#111">${heading}</text>${written}
    <g transform="rotate(-12 350 480)" fill="none" stroke="#D0312D"><circle cx="350" cy="480" r="52" stroke-width="5"/><path stroke-width="3" d="M350 446l10 24 26 2-20 17 6 25-22-14-22 14 6-25-20-17 26-2z"/></g>
  </svg>`
}

/** How people sign on a screen: in a hurry, and nobody can read it. */
const signature = (line: string) =>
  `<svg xmlns="http://www.w3.org/2000/svg" width="640" height="320" viewBox="0 0 320 160">
    <path d="${line}" fill="none" stroke="#1F2937" stroke-width="4" stroke-linecap="round" stroke-linejoin="round"/>
  </svg>`

export const papers = {
  worksheet: sheet('加班派工单', '地点：3103综采工作面', '内容：设备抢修', '值班队长签字：已核'),
  certificate: sheet('诊断证明书', '矿区总医院', '建议：休息，门诊复查', '医师签字：王振华'),
  'signature-1': signature('M50 100c30-70 50-70 40-10s30 20 50-20 20 60 50 10 30 20 70-10'),
  'signature-2': signature('M60 60c60-20 50 60 10 60s60-80 90-50-20 50 10 40 40-40 90-30'),
  'signature-3': signature('M54 90c20-50 44-60 36-8 20-40 46-44 40 4 30-60 60-30 44 6s60-40 92-34'),
}
