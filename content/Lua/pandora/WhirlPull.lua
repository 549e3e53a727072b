-- Pulls enemies towards a point in front of the hero. The skill's timeline starts and ends this script.
local BattleScript = require "pandora.BattleScript"

WhirlPull = BattleScript.Define()

local PULL_SUMMON = 203 -- invisible summon; its row in SummonsConfig defines its lifetime
local DISTANCE, RANGE, DEPTH = 9000, 40000, 20000
local SPEED, DURATION, BOX_SHAPE = 2500, 700, 1

function WhirlPull:Start()
  if PandoraSystem.GetFaceClosetsEnemy(self.owner, MONSTER_TYPE.Boss, DISTANCE + RANGE + DEPTH) ~= 0 then
    return -- the pull would also move bosses, which must stay in place
  end
  local x, _, z = unpack(PandoraSystem.GetUnitPosition(self.owner))
  local face = PandoraSystem.GetUnitFace(self.owner)
  local summon = PandoraSystem.CreateAttractSummon(PULL_SUMMON, self.owner, 0, x + face * DISTANCE, 0, z, SPEED, 0, BOX_SHAPE, RANGE, DEPTH, DURATION, 0, 0)
  PandoraSystem.ForceSetFace(summon, x + face * RANGE, 0, z)
end
