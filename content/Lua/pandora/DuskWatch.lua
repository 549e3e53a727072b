-- The full-set bonus of the Dusk Watch set: the wearer survives one lethal hit.
local BattleScript = require "pandora.BattleScript"

DuskWatch = BattleScript.Define()

local DEATH_PROTECTION, UNTOUCHABLE_BUFF = 1, 1028

function DuskWatch:Start()
  PandoraSystem.ChangeUnitDeathProtection(self.owner, DEATH_PROTECTION, self.uid, true)
  self:On(BATTLE_UNIT_EVENT.OnLuaActiveDeathProtection, self.OnDeathPrevented)
end

function DuskWatch:OnDeathPrevented(_, args)
  if args[1] == self.uid then
    PandoraSystem.AddBuffWithUnit(self.owner, self.owner, UNTOUCHABLE_BUFF, 0)
    PandoraSystem.PlayBindEffect(self.owner, "Heal", "")
    self:Finish()
  end
end

function DuskWatch:Stop()
  PandoraSystem.ChangeUnitDeathProtection(self.owner, DEATH_PROTECTION, self.uid, false)
end
