namespace Frameward.Game.Battle.Scene;

// Who is there, and who of them is the nearest, the strongest, an enemy.
public partial class BattleScene
{
    public BattleUnit? GetClosestEnemy(BattleUnit unit, bool isFace, int range, bool isOnlyMaster) => null;
    public BattleUnit? GetFarestEnemy(BattleUnit unit, bool isFace, int range, bool isOnlyMaster) => null;
    public BattleUnit? GetRandomEnemy(BattleUnit unit, bool isFace, int range, bool isOnlyMaster) => null;
    public BattleUnit? GetMaxHpEnemy(BattleUnit unit, bool isFace, int range, bool isOnlyMaster) => null;
    public BattleUnit? GetMinHpEnemy(BattleUnit unit, bool isFace, int range, bool isOnlyMaster) => null;
}
