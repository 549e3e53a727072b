-- At low HP, the elder barkling plays dead once, and then gets up with some HP restored.
local BattleScript = require "pandora.BattleScript"

ElderPlaysDead = BattleScript.Define()

local HP_LIMIT, HEAL = 150, 200 -- thousandths of max HP
local FAKE_DEATH_TIME, DAZED_BUFF = 3500, 1034

function ElderPlaysDead:Start()
  PandoraSystem.SetUnitCanLockHp(self.owner, true, HP_LIMIT)
  self:On(BATTLE_UNIT_EVENT.OnUnitLockHpToggle, self.OnHpLocked)
end

function ElderPlaysDead:OnHpLocked(_, args)
  if args[1] then
    PandoraSystem.ForceBreakCurSkill(self.owner) -- the elder may be holding a hero
    PandoraSystem.SetUnitFakeDead(self.owner, true)
    PandoraSystem.AddBuffWithUnit(self.owner, self.owner, DAZED_BUFF, 0) -- the unit only lies down when it next becomes idle, which is after this stun
    self:After("rest", FAKE_DEATH_TIME, self.GetUp)
  end
end

function ElderPlaysDead:GetUp()
  self:Finish() -- must be first, or the unit would immediately play dead again
  PandoraSystem.ExitLyingFakeDead(self.owner)
  PandoraSystem.RecoverHp(self.owner, self.owner, HEAL, false)
end

function ElderPlaysDead:Stop()
  PandoraSystem.SetUnitFakeDead(self.owner, false)
  PandoraSystem.SetUnitCanLockHp(self.owner, false)
  PandoraSystem.SetUnitLockHpStatus(self.owner, false)
end
