namespace Frameward.Game.Battle.Helpers;

// What a battle loads before it starts.
public partial class BattleHelper
{
    /// <summary>The skill action files that were read, by name.</summary>
    public static readonly Dictionary<string, SkillActionDataBase> m_SkillActionDataMap = [];
}
