-- Near its end the elder barkling plays dead, once, and gets up a little healed.
local BattleScript = require "pandora.BattleScript"

Elder = BattleScript.Define()

local LINE, HEALS = 150, 200 -- thousandths of max HP
local TIME, DAZED = 3500, 1034

function Elder:Start()
  PandoraSystem.SetUnitCanLockHp(self.owner, true, LINE)
  self:On(BATTLE_UNIT_EVENT.OnUnitLockHpToggle, self.OnLocked)
end

function Elder:OnLocked(_, args)
  if args[1] then
    PandoraSystem.SetUnitFakeDead(self.owner, true)
    PandoraSystem.AddBuffWithUnit(self.owner, self.owner, DAZED, 0) -- it drops when it next comes to rest
    self:After("rest", TIME, self.GetUp)
  end
end

function Elder:GetUp()
  self:Finish() -- first, or it would lie down again
  PandoraSystem.ExitLyingFakeDead(self.owner)
  PandoraSystem.RecoverHp(self.owner, self.owner, HEALS, false)
end

function Elder:Stop()
  PandoraSystem.SetUnitFakeDead(self.owner, false)
  PandoraSystem.SetUnitCanLockHp(self.owner, false)
  PandoraSystem.SetUnitLockHpStatus(self.owner, false)
end
