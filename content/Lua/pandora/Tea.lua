-- Tea restores HP, even if the hero is too busy to show the animation. For the Lamplighter, burning fireflies also replace her next three fireflies.
local BattleScript = require "pandora.BattleScript"

Tea = BattleScript.Define()

local LAMPLIGHTER, FIREFLY_CHANGE, RECOVERY_BUFF = 2, 1, 1035

function Tea:Start()
  PandoraSystem.UseItemRecoverHp(self.owner, self.owner, 20, false) -- the first 2 %; the buff restores the rest
  PandoraSystem.AddBuffWithUnit(self.owner, self.owner, RECOVERY_BUFF, 0, {})
  if PandoraSystem.GetHeroJobId(self.owner) == LAMPLIGHTER then
    PandoraSystem.AddTrajectoryChange(self.owner, FIREFLY_CHANGE)
  end
  self:Finish()
end
