using Frameward.Game.Config.Tables.Skills;

namespace Frameward.Game.Battle.Scripts;

/// <summary>A reference to a running script. The script stays open as long as it has runners.</summary>
/// <param name="Id">The id for closing the runner.</param>
/// <param name="ConfigId">The id of the opened <see cref="BattlePandoraConfig"/>.</param>
public readonly record struct PandoraRunner(int Id, int ConfigId, int ScriptId);
