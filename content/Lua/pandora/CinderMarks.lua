-- The basic attacks of the Blade hero mark their targets. Three marks on a target are consumed to grant a fire rune.
local BattleScript = require "pandora.BattleScript"

CinderMarks = BattleScript.Define()

local CINDER_MARK, REQUIRED_MARKS, FIRE_RUNE = 1, 3, 4

function CinderMarks:Start(args)
  local target = args[4]
  PandoraSystem.AddMarkWithUnit(target, self.owner, CINDER_MARK, 0)
  if PandoraSystem.GetUnitMarkNum(target, self.owner, CINDER_MARK) >= REQUIRED_MARKS then
    PandoraSystem.ClearUnitMark(target, self.owner, CINDER_MARK)
    PandoraSystem.AddRuneWithUnit(self.owner, FIRE_RUNE, 1)
  end
  self:Finish()
end
