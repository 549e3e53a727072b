-- Moves heroes who enter the region to the other layer of the room. When all remaining
-- enemies are on the other layer, nearby heroes are moved automatically.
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

function LayerMirror:CheckNearbyHeroes()
  local x, _, z = unpack(PandoraSystem.GetUnitPosition(self.owner))
  for _, hero in ipairs(PandoraSystem.GetAllHeros() or {}) do
    local heroX, _, heroZ = unpack(PandoraSystem.GetUnitPosition(hero))
    if math.abs(heroX - x) < RANGE and math.abs(heroZ - z) < RANGE and hasEnemiesOnlyInOtherLayer(hero) then
      PandoraSystem.ChangeUnitSceneLayer(hero, true)
    end
  end
end
