-- A trap that pricks and slows whoever steps in, monsters too. It never kills.
local BattleScript = require "pandora.BattleScript"

Thorns = BattleScript.Define()

local SLOW = 1017
local WOUND, DOWN_TO = 40, 100 -- thousandths of max HP

function Thorns:Start()
  self:On(BATTLE_UNIT_EVENT.OnEnterBattleRegion, self.Prick)
end

function Thorns:Prick(_, args)
  local unit = args[1]
  PandoraSystem.ChangeRateHpWithMaxHpAndThreshold(unit, unit, WOUND, DOWN_TO)
  PandoraSystem.AddBuffWithUnit(unit, unit, SLOW, 0)
end
