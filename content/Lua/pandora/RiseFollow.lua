-- When the rising cut has hit, its button offers a follow-up for a moment. Open for as long as the cut is not cooling down.
local BattleScript = require "pandora.BattleScript"

RiseFollow = BattleScript.Define()

local RISE, MOMENT = 10400, 1500

function RiseFollow:Start(args)
  self.followUp = args[1]
  self:On(BATTLE_UNIT_EVENT.OnLuaHurtTarget, self.OnHit)
  self:On(BATTLE_UNIT_EVENT.OnLuaFreeSkill, self.OnCast)
  self:On(BATTLE_UNIT_EVENT.OnLuaSkillFreeFinish, self.OnFinished)
  self:On(BATTLE_UNIT_EVENT.OnLuaSkillBreak, self.OnBroken)
end

function RiseFollow:OnHit(_, args)
  self.hasHit = self.hasHit or BattleHelper.GetBaseSkillId(args[2]) == RISE
end

function RiseFollow:OnCast(_, args)
  if args[1] == self.followUp then
    self:Cancel("moment")
  end
end

function RiseFollow:OnFinished(_, args)
  if self.hasHit and BattleHelper.GetBaseSkillId(args[3]) == RISE then
    PandoraSystem.SetQteVisible(self.owner, self.followUp, true)
    PandoraSystem.SetQteFreeEnable(self.owner, self.followUp, true)
    self:After("moment", MOMENT, self.Close)
  else
    self:CloseAfter(args[3])
  end
end

function RiseFollow:OnBroken(_, args)
  self:CloseAfter(args[1])
end

-- In the next step, when the skill has done with ending.
function RiseFollow:CloseAfter(skill)
  if skill == self.followUp or BattleHelper.GetBaseSkillId(skill) == RISE then
    self:After("moment", 0, self.Close)
  end
end

-- The cooldown begins, which closes this script.
function RiseFollow:Close()
  self.hasHit = false
  PandoraSystem.SetQteVisible(self.owner, self.followUp, false)
  PandoraSystem.QteExit(self.owner, self.followUp)
end
