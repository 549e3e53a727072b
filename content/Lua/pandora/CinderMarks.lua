-- The basic attacks of the Blade hero mark their targets. Three marks on a target are consumed to grant a fire rune.
-- This script runs once for each hit, and starts before it is known whether the hit lands.
local BattleScript = require "pandora.BattleScript"

CinderMarks = BattleScript.Define()

local CINDER_MARK, REQUIRED_MARKS, FIRE_RUNE = 1, 3, 4

function CinderMarks:Start(args)
  self.target = args[4]
  self.marksBeforeHit = PandoraSystem.GetUnitMarkNum(self.target, self.owner, CINDER_MARK)
  self:On(BATTLE_UNIT_EVENT.OnLuaHurtTarget, self.OnHit)
  self:After("hit", 0, self.Finish)
end

function CinderMarks:OnHit(_, args)
  local target = args[1]
  if target ~= self.target then
    return
  end
  self.target = nil
  PandoraSystem.AddMarkWithUnit(target, self.owner, CINDER_MARK, 0)
  -- A target that was killed by the hit has already lost its marks.
  local marks = PandoraSystem.IsUnitAlive(target) and PandoraSystem.GetUnitMarkNum(target, self.owner, CINDER_MARK) or self.marksBeforeHit + 1
  if marks >= REQUIRED_MARKS then
    PandoraSystem.ClearUnitMark(target, self.owner, CINDER_MARK)
    PandoraSystem.AddRuneWithUnit(self.owner, FIRE_RUNE, 1)
  end
end
