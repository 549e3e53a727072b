-- Hides the body of a dead unit, so that it does not cover later fights in the same room.
local BattleScript = require "pandora.BattleScript"

VanishAfterDeath = BattleScript.Define()

local DELAY = 2000

function VanishAfterDeath:Start() end

function VanishAfterDeath:Stop(isDying)
  if isDying then
    self:After("vanish", DELAY, self.Vanish)
  end
end

function VanishAfterDeath:Vanish()
  PandoraSystem.ChangeUnitAvatarScale(self.owner, 0)
end
