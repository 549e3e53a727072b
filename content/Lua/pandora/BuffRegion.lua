-- Gives a buff to every hero who enters the region.
local BattleScript = require "pandora.BattleScript"

BuffRegion = BattleScript.Define()

local BUFFS = { [202] = 1003, [203] = 1501 } -- by row id in BattlePandorasConfig: the brazier and the spring

function BuffRegion:Start()
  self:On(BATTLE_UNIT_EVENT.OnEnterBattleRegion, self.GiveBuff)
end

function BuffRegion:GiveBuff(_, args)
  if BattleScript.IsHero(args[1]) then
    PandoraSystem.AddBuffWithUnit(args[1], args[1], BUFFS[self.configId], 0)
  end
end
