-- Takes a hero who steps up to it into the room's other layer.
local BattleScript = require "pandora.BattleScript"

Mirror = BattleScript.Define()

function Mirror:Start()
  self:On(BATTLE_UNIT_EVENT.OnEnterBattleRegion, self.Cross)
end

function Mirror:Cross(_, args)
  PandoraSystem.ChangeUnitSceneLayer(args[1], true)
end
