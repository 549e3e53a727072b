-- Lets the crossing rush turn to the next enemy if a unit dies during the dash. The skill's timeline starts and ends this script, and then tracks the enemy that
-- the script has locked.
local BattleScript = require "pandora.BattleScript"

RushToNextEnemy = BattleScript.Define()

function RushToNextEnemy:Start()
  self:On(BATTLE_UNIT_EVENT.OnSceneUnitDead, self.OnUnitDead)
end

function RushToNextEnemy:OnUnitDead()
  self.hasUnitDied = true
end

function RushToNextEnemy:Stop()
  if self.hasUnitDied then
    PandoraSystem.SetUnitTrajectLockTargetId(self.owner, PandoraSystem.GetClosestEnemy(self.owner, 0, false, true))
  end
end
