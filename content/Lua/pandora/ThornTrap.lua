-- A trap that damages and slows heroes and monsters. It cannot kill them.
local BattleScript = require "pandora.BattleScript"

ThornTrap = BattleScript.Define()

local SLOW_BUFF = 1017
local DAMAGE, MIN_HP = 40, 100 -- thousandths of max HP

function ThornTrap:Start()
  self:On(BATTLE_UNIT_EVENT.OnEnterBattleRegion, self.HurtUnit)
end

function ThornTrap:HurtUnit(_, args)
  local unit = args[1]
  if PandoraSystem.GetMonsterType(unit) == MONSTER_TYPE.Invisible then return end -- only casts a skill for another unit
  PandoraSystem.ChangeRateHpWithMaxHpAndThreshold(unit, unit, DAMAGE, MIN_HP)
  PandoraSystem.AddBuffWithUnit(unit, unit, SLOW_BUFF, 0)
end
