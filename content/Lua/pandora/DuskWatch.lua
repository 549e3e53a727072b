-- Whoever wears all six pieces of the Dusk Watch outlives one deadly blow.
local BattleScript = require "pandora.BattleScript"

DuskWatch = BattleScript.Define()

local PROTECTION, UNTOUCHABLE = 1, 1028

function DuskWatch:Start()
  PandoraSystem.ChangeUnitDeathProtection(self.owner, PROTECTION, self.uid, true)
  self:On(BATTLE_UNIT_EVENT.OnLuaActiveDeathProtection, self.OnSaved)
end

function DuskWatch:OnSaved(_, args)
  if args[1] == self.uid then
    PandoraSystem.AddBuffWithUnit(self.owner, self.owner, UNTOUCHABLE, 0)
    PandoraSystem.PlayBindEffect(self.owner, "Heal", "")
    self:Finish()
  end
end

function DuskWatch:Stop()
  PandoraSystem.ChangeUnitDeathProtection(self.owner, PROTECTION, self.uid, false)
end
