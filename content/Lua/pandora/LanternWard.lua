-- The lantern ward gives its caster a shield. Excess healing adds to the shield, and the caster's wisp takes part of the damage.
local BattleScript = require "pandora.BattleScript"

LanternWard = BattleScript.Define()

local DURATION, WISP_MONSTER, BOND_BUFF = 6000, 1201, 1029
local SHIELD_SIZE, ABSORPTION = 15, 100 -- percentage of max HP, and of the damage of each hit
local MIN_HP, OVERHEAL_RATIO, MAX_SHIELD = 99, 50, 10 -- percentages. Only healing above MIN_HP + 1 counts as excess

function LanternWard:Start(args)
  local owner = self.owner
  PandoraSystem.AddUnitShield(owner, math.floor(PandoraSystem.GetUnitMaxHp(owner) * SHIELD_SIZE / 100), DURATION, ABSORPTION)
  self.shieldCreator = PandoraSystem.AddUnitShieldCreator(owner, MIN_HP, OVERHEAL_RATIO, 0, DURATION, MAX_SHIELD, ABSORPTION, true, self.configId, true)

  local wisps = PandoraSystem.GetSummonMonsterIds(owner, 0, WISP_MONSTER)
  if wisps then
    self.bondBuff = PandoraSystem.AddBuffWithUnit(owner, owner, BOND_BUFF, args[1], {})
    PandoraSystem.SetDamageJumpBuffTarget(owner, wisps[1])
    self.wisp = wisps[1]
    self:On(BATTLE_UNIT_EVENT.OnLuaPreHurted, self.EndBondWithoutWisp)
  end
  self:After("ward", DURATION, self.Finish)
end

function LanternWard:EndBond()
  if self.bondBuff then
    PandoraSystem.SetUnitBuffDeadWithHash(self.owner, self.bondBuff)
    self.bondBuff = nil
  end
end

-- Without the wisp, the caster takes the full damage again.
function LanternWard:EndBondWithoutWisp()
  if not PandoraSystem.IsUnitAlive(self.wisp) then self:EndBond() end
end

function LanternWard:Stop()
  PandoraSystem.RemoveUnitShieldCreator(self.owner, self.shieldCreator)
  self:EndBond()
end
