-- At low HP, the elder barkling plays dead once, and then gets up with some HP restored.
local BattleScript = require "pandora.BattleScript"

ElderPlaysDead = BattleScript.Define()

local HP_LIMIT, HEAL = 150, 200 -- thousandths of max HP
local FAKE_DEATH_TIME = 3500

function ElderPlaysDead:Start()
  PandoraSystem.SetUnitCanLockHp(self.owner, true, HP_LIMIT)
  self:On(BATTLE_UNIT_EVENT.OnUnitLockHpToggle, self.OnHpLocked)
end

function ElderPlaysDead:OnHpLocked(_, args)
  if args[1] then
    self:SetPlayingDead(true)
    PandoraSystem.ForceBreakCurSkill(self.owner) -- the elder may be holding a hero
    self:After("rest", FAKE_DEATH_TIME, self.GetUp)
  end
end

-- The elder only lies down when it is idle. Until then, it must not walk or attack, not even if hits keep it standing.
function ElderPlaysDead:SetPlayingDead(isPlayingDead)
  if isPlayingDead == (self.isPlayingDead or false) then
    return
  end
  self.isPlayingDead = isPlayingDead
  PandoraSystem.SetUnitFakeDead(self.owner, isPlayingDead)
  PandoraSystem.SetUnitStateAbility(self.owner, UNIT_ABILITY_TYPE.Move, not isPlayingDead)
  PandoraSystem.SetUnitStateAbility(self.owner, UNIT_ABILITY_TYPE.Attack, not isPlayingDead)
end

function ElderPlaysDead:GetUp()
  self:Finish() -- must be first, or the unit would immediately play dead again
  PandoraSystem.ExitLyingFakeDead(self.owner)
  PandoraSystem.RecoverHp(self.owner, self.owner, HEAL, false)
end

function ElderPlaysDead:Stop()
  self:SetPlayingDead(false)
  PandoraSystem.SetUnitCanLockHp(self.owner, false)
  PandoraSystem.SetUnitLockHpStatus(self.owner, false)
end
