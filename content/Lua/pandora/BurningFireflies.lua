-- When the Lamplighter drinks tea, burning fireflies replace her next three fireflies.
local BattleScript = require "pandora.BattleScript"

BurningFireflies = BattleScript.Define()

local LAMPLIGHTER, FIREFLY_CHANGE = 2, 1

function BurningFireflies:Start()
  if PandoraSystem.GetHeroJobId(self.owner) == LAMPLIGHTER then
    PandoraSystem.AddTrajectoryChange(self.owner, FIREFLY_CHANGE)
  end
  self:Finish()
end
