-- No single blow fells the warden, and while it fights it calls barklings. An icon by its bar counts down to the next call.
local BattleScript = require "pandora.BattleScript"

Warden = BattleScript.Define()

local CAP = 100 -- thousandths of max HP
local BARKLING, MOST_BARKLINGS, BESIDE = 1001, 4, 15000
local SECONDS = 25

function Warden:Start()
  PandoraSystem.AddUnitProtect(self.owner, CAP)
  self.icon, self.waited = PandoraSystem.GetBundleHash(), 0
  self:Every("count", 1000, self.Count)
end

function Warden:Count()
  if not PandoraSystem.GetUnitAIEnable(self.owner) then
    return
  end
  self.waited = (self.waited + 1) % SECONDS
  if self.waited == 0 then
    self:Call(-BESIDE)
    self:Call(BESIDE)
  end
  PandoraSystem.SetCycleUiMechData(self.owner, self.icon, "Swirl", nil, tostring(SECONDS - self.waited), self.waited, SECONDS)
end

function Warden:Call(aside)
  if PandoraSystem.GetMonsterNumByConfigId({ BARKLING }) >= MOST_BARKLINGS then
    return
  end
  local x, _, z = unpack(PandoraSystem.GetUnitPosition(self.owner))
  if PandoraSystem.CheckPosIsInBlock(x, 0, z + aside) then
    aside = 0
  end
  PandoraSystem.CreateSummonMonster(self.owner, BARKLING, x, 0, z + aside, true, 0, true)
end

function Warden:Stop()
  PandoraSystem.HideCycleUiMechData(self.owner, self.icon)
end
