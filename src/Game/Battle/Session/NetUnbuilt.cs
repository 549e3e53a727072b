namespace Frameward.Game.Battle.Session;

// UNBUILT: what others are writing. A real member takes over by itself.
internal static class NetUnbuilt
{
    extension(BattleScene scene)
    {
        public void ShowGreedDrop(int id) { }
        public void SetNpcHudName(string content, int entityIndex) { }
        public void MustKillMonsterSCBack(ulong uid) { }
    }

    extension(BattleHero hero)
    {
        public void ExitBattlePortal() { }
    }
}
