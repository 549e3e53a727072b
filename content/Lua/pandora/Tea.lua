-- Tea restores HP, even if the hero is too busy to show the animation. For the Lamplighter, burning fireflies also replace her next three fireflies.
local BattleScript = require "pandora.BattleScript"

Tea = BattleScript.Define()

local LAMPLIGHTER, FIREFLY_CHANGE, RECOVERY_BUFF = 2, 1, 1035
local PVP = 2 -- BATTLE_TYPE
local FIRST_HEALING, FIRST_HEALING_PVP = 20, 5 -- in thousandths of max HP, as much as the buff restores each second

function Tea:Start()
  local healing = BattleHelper.GetBattleType() == PVP and FIRST_HEALING_PVP or FIRST_HEALING
  PandoraSystem.UseItemRecoverHp(self.owner, self.owner, healing, false) -- the buff restores the rest
  PandoraSystem.AddBuffWithUnit(self.owner, self.owner, RECOVERY_BUFF, 0, {})
  if PandoraSystem.GetHeroJobId(self.owner) == LAMPLIGHTER then
    PandoraSystem.AddTrajectoryChange(self.owner, FIREFLY_CHANGE)
  end
  self:Finish()
end
