-- Each plain blow of the blade leaves a cinder on its victim; three on one victim become a fire rune.
local BattleScript = require "pandora.BattleScript"

Cinders = BattleScript.Define()

local CINDER, ENOUGH, FIRE = 1, 3, 4

function Cinders:Start(args)
  local victim = args[4]
  PandoraSystem.AddMarkWithUnit(victim, self.owner, CINDER, 0)
  if PandoraSystem.GetUnitMarkNum(victim, self.owner, CINDER) >= ENOUGH then
    PandoraSystem.ClearUnitMark(victim, self.owner, CINDER)
    PandoraSystem.AddRuneWithUnit(self.owner, FIRE, 1)
  end
  self:Finish()
end
