-- A place that gives its buff to every hero who steps in.
local BattleScript = require "pandora.BattleScript"

BuffRegion = BattleScript.Define()

local BUFFS = { [202] = 1003, [203] = 1501 } -- by the id that opens the script: the brazier blesses, the spring lends a halo

function BuffRegion:Start()
  self:On(BATTLE_UNIT_EVENT.OnEnterBattleRegion, self.GiveBuff)
end

function BuffRegion:GiveBuff(_, args)
  if BattleScript.IsHero(args[1]) then
    PandoraSystem.AddBuffWithUnit(args[1], args[1], BUFFS[self.configId], 0)
  end
end
