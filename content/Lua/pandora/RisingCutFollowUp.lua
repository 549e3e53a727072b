-- Lets the player cast a follow-up skill for a short time after a rising cut has hit and the hero has landed. The script ends when the skill button goes on
-- cooldown.
local BattleScript = require "pandora.BattleScript"

RisingCutFollowUp = BattleScript.Define()

local RISING_CUT, OFFER_TIME = 10400, 1500
local LOGIC_STEP = 32 -- ms
local MAX_PRESS_DELAY = 400 -- how long a press of a skill button can wait until the hero is ready, in ms

function RisingCutFollowUp:Start(args)
  self.followUp, self.groundHeight = args[1], 0
  self:On(BATTLE_UNIT_EVENT.OnLuaHurtTarget, self.OnHit)
  self:On(BATTLE_UNIT_EVENT.OnLuaFreeSkill, self.OnCast)
  self:On(BATTLE_UNIT_EVENT.OnLuaSkillFreeFinish, self.OnFinished)
  self:On(BATTLE_UNIT_EVENT.OnLuaSkillBreak, self.OnBroken)
  self:On(BATTLE_UNIT_EVENT.OnLuaQteCheck, self.OnCheck)
end

function RisingCutFollowUp:OnHit(_, args)
  self.hasHit = self.hasHit or BattleHelper.GetBaseSkillId(args[2]) == RISING_CUT
end

function RisingCutFollowUp:OnCast(_, args)
  if args[1] == self.followUp then
    self:Cancel("moment")
  elseif BattleHelper.GetBaseSkillId(args[1]) == RISING_CUT then
    self.groundHeight = self:GetHeight()
  end
end

function RisingCutFollowUp:GetHeight()
  return PandoraSystem.GetUnitPosition(self.owner)[2]
end

function RisingCutFollowUp:OnFinished(_, args)
  if self.hasHit and BattleHelper.GetBaseSkillId(args[3]) == RISING_CUT then
    self.isOffered, self.isFalling = true, true
    self:Cancel("moment")
    self:Every("landing", LOGIC_STEP, self.OfferAfterLanding)
  else
    self:EndOfferAfter(args[3])
  end
end

-- The hero cannot cast anything while he is falling, so the offer starts when he has landed.
function RisingCutFollowUp:OfferAfterLanding()
  if self:GetHeight() > self.groundHeight then return end
  self.isFalling = false
  self:Cancel("landing")
  PandoraSystem.SetQteVisible(self.owner, self.followUp, true)
  PandoraSystem.SetQteFreeEnable(self.owner, self.followUp, true)
  self.delay = 0
  self:After("moment", OFFER_TIME, self.EndOfferWhenReady)
end

-- If the hero is busy, the player may have pressed the button in time. In this case, waits until the follow-up can be cast.
function RisingCutFollowUp:EndOfferWhenReady()
  if not PandoraSystem.IsUnitInSkillState(self.owner) or self.delay > MAX_PRESS_DELAY then return self:EndOffer() end
  self.delay = self.delay + LOGIC_STEP
  self:After("moment", LOGIC_STEP, self.EndOfferWhenReady)
end

-- Called before the follow-up is cast. If the player has pressed its button during the fall, the battle tries to cast it as soon as the hero has landed.
function RisingCutFollowUp:OnCheck()
  if self.isFalling then self:OfferAfterLanding() end
end

function RisingCutFollowUp:OnBroken(_, args)
  -- Interrupting the last frames of the rising cut does not withdraw the offer.
  if args[1] == self.followUp or not self.isOffered then
    self:EndOfferAfter(args[1])
  end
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
  self.hasHit, self.isOffered, self.isFalling = false, false, false
  self:Cancel("landing")
  PandoraSystem.SetQteVisible(self.owner, self.followUp, false)
  PandoraSystem.QteExit(self.owner, self.followUp)
end
