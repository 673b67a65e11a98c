/** A roadway with its arches, rails and lamps, and in it what the picture is about. */
const roadway = (
  subject: string,
) => `<svg xmlns="http://www.w3.org/2000/svg" width="960" height="720" viewBox="0 0 320 240" fill="none">
  <path fill="#39424E" d="M0 0h320v240H0z"/>
  <path fill="#4B5563" d="M20 240V110a140 100 0 0 1 280 0v130z"/>
  <path fill="#5C6773" d="M60 240V122a100 74 0 0 1 200 0v118z"/>
  <path fill="#2A313B" d="M118 176v-40a42 34 0 0 1 84 0v40z"/>
  <path fill="#6B5F52" d="M20 240l98-64h84l98 64z"/>
  <path stroke="#A9B4C0" stroke-width="3" d="M128 176L84 240M192 176l44 64"/>
  <path stroke="#8C7A66" stroke-width="4" d="M121 188h78M110 204h100M96 224h128"/>
  <path stroke="#9AA7B5" stroke-width="5" d="M20 240V110a140 100 0 0 1 280 0v130M60 240V122a100 74 0 0 1 200 0v118"/>
  <path stroke="#7E8B99" stroke-width="3" d="M118 176v-40a42 34 0 0 1 84 0v40"/>
  <circle cx="160" cy="62" r="7" fill="#FFE9A8"/><circle cx="160" cy="62" r="18" fill="#FFE9A8" opacity=".25"/>
  ${subject}
</svg>`

/** What is wrong in the mine, and what it looks like afterwards. */
export const sites = {
  roof: roadway(`<path fill="#2A313B" d="M196 34l34 14 22 30-26-6-14-16-20-4z"/><path stroke="#C9D2DC" stroke-width="2" d="M200 38l4 26M214 44l2 32M230 52l-4 30M244 68l-10 18M198 52l48 26"/>
    <path fill="#8A94A0" d="M208 208l14-12 16 6 6 14-38 2zM246 220l10-8 12 6 2 10h-26z"/>`),
  belt: roadway(`<path fill="#1E242C" d="M206 176l84 44v14l-92-46z"/><path fill="#F0A53A" d="M206 172l84 42v6l-84-44z"/>
    <path fill="#14181E" d="M196 214l20-18 22 6 18 18 6 14h-74z"/><circle cx="224" cy="192" r="6" fill="#AEB9C5"/><circle cx="258" cy="209" r="8" fill="#AEB9C5"/>`),
  cabinet:
    roadway(`<rect x="70" y="120" width="62" height="92" rx="4" fill="#3E7CB1"/><rect x="77" y="128" width="48" height="76" fill="#20303F"/>
    <path fill="#5C9BD1" d="M70 120l-30 10v92l30-10z"/><path stroke="#F0A53A" stroke-width="3" d="M84 140v30q8 10 0 24M96 140v24q10 16 4 34M110 140v54"/>
    <path fill="#FFD34D" d="M92 96l14 22H78z"/><path stroke="#39424E" stroke-width="3" d="M92 103v7M92 113v2"/>`),
  repaired:
    roadway(`<path stroke="#C9D2DC" stroke-width="2" opacity=".8" d="M92 60l136 0M78 78l164 0M110 44v44M135 38v50M160 36v52M185 38v50M210 44v44"/>
    <rect x="226" y="120" width="44" height="30" rx="3" fill="#2FA66A"/><path stroke="#fff" stroke-width="5" stroke-linecap="round" stroke-linejoin="round" d="M238 135l7 7 14-14"/>`),
}
