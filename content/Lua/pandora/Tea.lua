-- Hot tea sets the lamplighter's next three fireflies alight.
local BattleScript = require "pandora.BattleScript"

Tea = BattleScript.Define()

local LAMPLIGHTER, BURNING_FIREFLIES = 2, 1

function Tea:Start()
  if PandoraSystem.GetHeroJobId(self.owner) == LAMPLIGHTER then
    PandoraSystem.AddTrajectoryChange(self.owner, BURNING_FIREFLIES)
  end
  self:Finish()
end
