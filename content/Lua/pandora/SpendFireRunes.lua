-- Consumes fire runes when the Blade hero casts Lantern Flame. RunesConfig defines the number of runes and the bonus.
local BattleScript = require "pandora.BattleScript"

SpendFireRunes = BattleScript.Define()

local FIRE_RUNE_RULE = 1

function SpendFireRunes:Start(args)
  PandoraSystem.ExpendRuneWithUnit(self.owner, FIRE_RUNE_RULE, args[1], args[2])
  self:Finish()
end
