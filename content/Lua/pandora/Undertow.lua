-- The whirl draws in those who stand ahead of it. An element of its timeline opens this script, and closes it.
local BattleScript = require "pandora.BattleScript"

Undertow = BattleScript.Define()

local CURRENT = 203 -- a summon that nobody sees; its row says how long it lasts
local AHEAD, REACH, DEPTH = 9000, 40000, 20000
local SPEED, TIME, BOX = 2500, 700, 1

function Undertow:Start()
  if PandoraSystem.GetFaceClosetsEnemy(self.owner, MONSTER_TYPE.Boss, AHEAD + REACH + DEPTH) ~= 0 then
    return -- the current would move anybody, and a boss is not to be moved
  end
  local x, _, z = unpack(PandoraSystem.GetUnitPosition(self.owner))
  local face = PandoraSystem.GetUnitFace(self.owner)
  local current = PandoraSystem.CreateAttractSummon(CURRENT, self.owner, 0, x + face * AHEAD, 0, z, SPEED, 0, BOX, REACH, DEPTH, TIME, 0, 0)
  PandoraSystem.ForceSetFace(current, x + face * REACH, 0, z)
end
