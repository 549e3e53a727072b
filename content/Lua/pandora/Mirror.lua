-- Takes a hero who steps up to it into the room's other layer, and one who already stands there once only the other has enemies left.
local BattleScript = require "pandora.BattleScript"

Mirror = BattleScript.Define()

local REACH = 7000

function Mirror:Start()
  self:On(BATTLE_UNIT_EVENT.OnEnterBattleRegion, self.Cross)
  self:Every("look", 500, self.Look)
end

function Mirror:Cross(_, args)
  PandoraSystem.ChangeUnitSceneLayer(args[1], true)
end

local function isNeededAcross(hero)
  local isNeeded = false
  for _, monster in ipairs(PandoraSystem.GetAllMonsterEntityIds()) do
    if PandoraSystem.IsUnitEnemy(hero, monster) then
      if PandoraSystem.IsInSameLayer(hero, monster) then return false end
      isNeeded = true
    end
  end
  return isNeeded
end

function Mirror:Look()
  local x, _, z = unpack(PandoraSystem.GetUnitPosition(self.owner))
  for _, hero in ipairs(PandoraSystem.GetAllHeros() or {}) do
    local heroX, _, heroZ = unpack(PandoraSystem.GetUnitPosition(hero))
    if math.abs(heroX - x) < REACH and math.abs(heroZ - z) < REACH and isNeededAcross(hero) then
      PandoraSystem.ChangeUnitSceneLayer(hero, true)
    end
  end
end
