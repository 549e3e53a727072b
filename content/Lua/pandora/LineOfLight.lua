-- Removes a line of light after a hero has entered it. Other units, such as a summoned wisp, do not use it up.
local BattleScript = require "pandora.BattleScript"

LineOfLight = BattleScript.Define()

local REMOVAL_DELAY = 400
local OUTSIDE_ROOM = -10000000

function LineOfLight:Start()
  self:On(BATTLE_UNIT_EVENT.OnEnterBattleRegion, self.RemoveAfterHero)
end

function LineOfLight:RemoveAfterHero(_, args)
  if BattleScript.IsHero(args[1]) then self:After("remove", REMOVAL_DELAY, self.MoveOutOfRoom) end
end

-- Scripts cannot remove a region, but they can move it.
function LineOfLight:MoveOutOfRoom()
  PandoraSystem.ForceSetPosition(self.owner, OUTSIDE_ROOM, 0, 0)
end
