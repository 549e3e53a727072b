-- The lantern flame feeds on fire runes. The rule says how many it takes, and opens Kindled for them.
local BattleScript = require "pandora.BattleScript"

Kindle = BattleScript.Define()

local RULE = 1

function Kindle:Start(args)
  PandoraSystem.ExpendRuneWithUnit(self.owner, RULE, args[1], args[2])
  self:Finish()
end
