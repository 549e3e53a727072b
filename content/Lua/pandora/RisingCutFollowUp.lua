-- Lets the player cast a follow-up skill for a short time after a rising cut hits. The script ends when the skill button goes on cooldown.
local BattleScript = require "pandora.BattleScript"

RisingCutFollowUp = BattleScript.Define()

local RISING_CUT, OFFER_TIME = 10400, 1500

function RisingCutFollowUp:Start(args)
  self.followUp = args[1]
  self:On(BATTLE_UNIT_EVENT.OnLuaHurtTarget, self.OnHit)
  self:On(BATTLE_UNIT_EVENT.OnLuaFreeSkill, self.OnCast)
  self:On(BATTLE_UNIT_EVENT.OnLuaSkillFreeFinish, self.OnFinished)
  self:On(BATTLE_UNIT_EVENT.OnLuaSkillBreak, self.OnBroken)
end

function RisingCutFollowUp:OnHit(_, args)
  self.hasHit = self.hasHit or BattleHelper.GetBaseSkillId(args[2]) == RISING_CUT
end

function RisingCutFollowUp:OnCast(_, args)
  if args[1] == self.followUp then
    self:Cancel("moment")
  end
end

function RisingCutFollowUp:OnFinished(_, args)
  if self.hasHit and BattleHelper.GetBaseSkillId(args[3]) == RISING_CUT then
    PandoraSystem.SetQteVisible(self.owner, self.followUp, true)
    PandoraSystem.SetQteFreeEnable(self.owner, self.followUp, true)
    self:After("moment", OFFER_TIME, self.EndOffer)
  else
    self:EndOfferAfter(args[3])
  end
end

function RisingCutFollowUp:OnBroken(_, args)
  self:EndOfferAfter(args[1])
end

-- Disables the follow-up skill when either the rising cut or the follow-up skill itself has ended.
function RisingCutFollowUp:EndOfferAfter(skill)
  if skill == self.followUp or BattleHelper.GetBaseSkillId(skill) == RISING_CUT then
    -- Wait for the next logic step, because the battle is still processing the end of the skill.
    self:After("moment", 0, self.EndOffer)
  end
end

-- Disables the follow-up skill, so that the rising cut can start its cooldown.
function RisingCutFollowUp:EndOffer()
  self.hasHit = false
  PandoraSystem.SetQteVisible(self.owner, self.followUp, false)
  PandoraSystem.QteExit(self.owner, self.followUp)
end
