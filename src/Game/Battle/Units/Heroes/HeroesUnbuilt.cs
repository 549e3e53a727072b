namespace Frameward.Game.Battle.Units.Heroes;

// UNBUILT: what others are writing. A real member takes over by itself.
internal static class HeroesUnbuilt
{
    extension(BattleLevel level)
    {
        public List<int> ServerHeroBuffList => [];
        public List<(long, int, int)> UniServerHeroBuffList => [];
    }

    extension(LevelMonsterData data)
    {
        public void SetVorelSoulLinks(List<Netprotocol.VorelSoulLink> links) { }
    }

    extension(NetLogicBattle net)
    {
        public void C2S_ReqUseItem(int configId) { }
    }
}
