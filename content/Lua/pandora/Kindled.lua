-- What the flame makes of its runes: a soft cancel, by which the rush may cut it short, and from three runes a blessing besides.
local BattleScript = require "pandora.BattleScript"

Kindled = BattleScript.Define()

local OF_THREE_RUNES, BLESSING = 106, 1003

function Kindled:Start(args)
  PandoraSystem.SetSoftSkillCount(self.owner, 1)
  if self.configId == OF_THREE_RUNES then
    PandoraSystem.AddBuffWithUnit(self.owner, self.owner, BLESSING, args[1])
  end
  self:Finish()
end
