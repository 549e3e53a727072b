-- Runs when a hero drinks tea. If the hero is the Lamplighter, her next three fireflies are replaced by burning ones.
local BattleScript = require "pandora.BattleScript"

BurningFireflies = BattleScript.Define()

local LAMPLIGHTER, FIREFLY_CHANGE = 2, 1

function BurningFireflies:Start()
  if PandoraSystem.GetHeroJobId(self.owner) == LAMPLIGHTER then
    PandoraSystem.AddTrajectoryChange(self.owner, FIREFLY_CHANGE)
  end
  self:Finish()
end
