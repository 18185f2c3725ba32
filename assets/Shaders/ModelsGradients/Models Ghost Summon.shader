extends Models/Models Ghost Summon
