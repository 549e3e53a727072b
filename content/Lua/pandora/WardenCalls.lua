-- Caps the damage that the warden takes per hit, and periodically summons barklings during combat. An icon next to the warden's HP bar shows the time until the
-- next summon.
local BattleScript = require "pandora.BattleScript"

WardenCalls = BattleScript.Define()

local MAX_DAMAGE = 100 -- thousandths of max HP
local BARKLING, MAX_BARKLINGS, SIDE_DISTANCE = 1001, 4, 15000
local CALL_INTERVAL = 25

function WardenCalls:Start()
  PandoraSystem.AddUnitProtect(self.owner, MAX_DAMAGE)
  self.icon, self.elapsedSeconds = PandoraSystem.GetBundleHash(), 0
  self:Every("count", 1000, self.OnSecond)
end

function WardenCalls:OnSecond()
  if not PandoraSystem.GetUnitAIEnable(self.owner) then
    return
  end
  self.elapsedSeconds = (self.elapsedSeconds + 1) % CALL_INTERVAL
  if self.elapsedSeconds == 0 then
    self:SummonBarkling(-SIDE_DISTANCE)
    self:SummonBarkling(SIDE_DISTANCE)
  end
  local remainingSeconds = tostring(CALL_INTERVAL - self.elapsedSeconds)
  PandoraSystem.SetCycleUiMechData(self.owner, self.icon, "Swirl", "Tip_WardenCalls", remainingSeconds, self.elapsedSeconds, CALL_INTERVAL)
end

function WardenCalls:SummonBarkling(offset)
  if PandoraSystem.GetMonsterNumByConfigId({ BARKLING }) >= MAX_BARKLINGS then
    return
  end
  local x, _, z = unpack(PandoraSystem.GetUnitPosition(self.owner))
  if PandoraSystem.CheckPosIsInBlock(x, 0, z + offset) then
    offset = 0
  end
  PandoraSystem.CreateSummonMonster(self.owner, BARKLING, x, 0, z + offset, true, 0, true)
end

function WardenCalls:Stop()
  PandoraSystem.HideCycleUiMechData(self.owner, self.icon)
end
