-- Lets heroes switch between the two layers of a room by entering a region. Units in different layers cannot see or hit each other.
local BattleScript = require "pandora.BattleScript"

LayerMirror = BattleScript.Define()

local RANGE = 7000

function LayerMirror:Start()
  self:On(BATTLE_UNIT_EVENT.OnEnterBattleRegion, self.ChangeLayer)
  self:Every("look", 500, self.CheckNearbyHeroes)
end

function LayerMirror:ChangeLayer(_, args)
  PandoraSystem.ChangeUnitSceneLayer(args[1], true)
end

local function hasEnemiesOnlyInOtherLayer(hero)
  local hasEnemies = false
  for _, monster in ipairs(PandoraSystem.GetAllMonsterEntityIds()) do
    if PandoraSystem.IsUnitEnemy(hero, monster) then
      if PandoraSystem.IsInSameLayer(hero, monster) then return false end
      hasEnemies = true
    end
  end
  return hasEnemies
end

-- Moves nearby heroes to the other layer if all remaining enemies are there.
function LayerMirror:CheckNearbyHeroes()
  local x, _, z = unpack(PandoraSystem.GetUnitPosition(self.owner))
  for _, hero in ipairs(PandoraSystem.GetAllHeros() or {}) do
    local heroX, _, heroZ = unpack(PandoraSystem.GetUnitPosition(hero))
    if math.abs(heroX - x) < RANGE and math.abs(heroZ - z) < RANGE and hasEnemiesOnlyInOtherLayer(hero) then
      PandoraSystem.ChangeUnitSceneLayer(hero, true)
    end
  end
end
