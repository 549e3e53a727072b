/*
 * Adds extension methods to the battle types so that buff code can call them, but none has an
 * effect: the void methods discard their arguments, and the others return false, null or 0.
 */
namespace Frameward.Game.Battle.Buffs;

// UNBUILT: stand-ins for members that others are writing. A real member wins over its stand-in; this file then goes.
internal static class BuffsUnbuilt
{
    extension(BattleStatistics statistics)
    {
        public void AccumulateHurtAmount(ulong uid, long value) { }
        public void AccumulateBeHitAmount(ulong uid, long value) { }
        public void AccTrainHeroSkillDamage(int entityId, int skillId, long value) { }
        public void AccumulateAngryActivateSecTime(ulong uid, int value) { }
        public void AccumulateAngryTimeIntTotal(ulong uid, int value) { }
        public void AccumulateAngryRecoverIntTotal(ulong uid, int value) { }
    }

    extension(BattleManager manager)
    {
        public bool IsDragonConferenceLevel() => false;
    }

    extension(BattleHero hero)
    {
        // Callers must handle null, which is the result for every hero and differs from an empty
        // list.
        public List<Netprotocol.ItemSecretAttr>? GetHeartSourceClientInfo() => null;
    }

    extension(BattleScene scene)
    {
        // Leaves the list exactly as passed in, so entries from an earlier query remain unless the
        // caller clears it first.
        public void GetRangeFriend(BattleUnit actor, FVector3 pos, FInt radius, List<BattleActor> friends) { }
    }

    extension(HurtActionState state)
    {
        public int GetHardTimeLeft() => 0;
        public void ResetHurtTime(int time) { }
    }

    extension(BattleUnit unit)
    {
        public void RecoverHp(int value, int triggerId) { }
        public void RecoverRateHp(int value, int triggerId) { }
    }
}
