import { ref } from 'vue'

/** Names the user and the enterprise that saved files and waiting work belong to. Empty if nobody is signed in. */
export const owner = ref('')
