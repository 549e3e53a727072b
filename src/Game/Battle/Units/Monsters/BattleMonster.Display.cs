namespace Frameward.Game.Battle.Units.Monsters;

public partial class BattleMonster
{
    /// <summary>The monster around which a dragon conference level turns.</summary>
    public bool IsDrangonConferenceMain() =>
        BattleMain.Instance.GetLevelType() == BATTLE_LEVEL_TYPE.DragonConference && !HasMaster() && CurScene.MainActor is { } hero && hero.IsEnemy(this);
}
