-- Lets the crossing rush turn to the next enemy if its target dies during the dash. The skill's timeline starts this script when it selects the target. When
-- the script has ended, the timeline tracks the enemy that the script has locked.
local BattleScript = require "pandora.BattleScript"

RushToNextEnemy = BattleScript.Define()

local MAX_ANGLE = 35 -- degrees, must match horDetectionAngle in the timeline
local RANGE = 1000000 -- 100 m, larger than any room

function RushToNextEnemy:Start()
  self.target = self:FindTarget()
end

function RushToNextEnemy:Stop()
  if self.target and not PandoraSystem.IsUnitAlive(self.target) then
    PandoraSystem.SetUnitTrajectLockTargetId(self.owner, PandoraSystem.GetClosestEnemy(self.owner, 0, false, true))
  end
end

-- Returns the enemy that the timeline tracks: the nearest one in front of the hero. Enemies without HP are selected only if there are no others.
function RushToNextEnemy:FindTarget()
  local target, shortest
  -- The search starts below the hero, because it ignores enemies that are lower than its starting point.
  for _, enemy in ipairs(PandoraSystem.GetFaceFanShapedUnits(self.owner, MAX_ANGLE, 2 * RANGE, 2 * RANGE, 0, -RANGE, 0) or {}) do
    local distance = PandoraSystem.GetEntityXZDistance(self.owner, enemy)
    if PandoraSystem.GetUnitCurHp(enemy) == 0 then distance = distance + RANGE end
    if not target or distance < shortest then target, shortest = enemy, distance end
  end
  return target
end
