namespace Frameward.Game.Battle.Units.Heroes;

// UNBUILT: what others are writing. A real member takes over by itself.
internal static class HeroesUnbuilt
{
    extension(NetLogicBattle net)
    {
        public void C2S_ReqUseItem(int configId) { }
    }
}
