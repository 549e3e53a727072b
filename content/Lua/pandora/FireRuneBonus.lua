-- The bonus for spending fire runes: the hero can interrupt the current skill once to cast another one. Spending three runes also grants the Blessing buff.
local BattleScript = require "pandora.BattleScript"

FireRuneBonus = BattleScript.Define()

local THREE_RUNES_ID, BLESSING_BUFF = 106, 1003

function FireRuneBonus:Start(args)
  PandoraSystem.SetSoftSkillCount(self.owner, 1)
  if self.configId == THREE_RUNES_ID then
    PandoraSystem.AddBuffWithUnit(self.owner, self.owner, BLESSING_BUFF, args[1])
  end
  self:Finish()
end
