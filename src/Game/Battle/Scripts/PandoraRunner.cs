using Frameward.Game.Config.Tables.Skills;

namespace Frameward.Game.Battle.Scripts;

/// <summary>One reason for a script to stay open.</summary>
/// <param name="Id">What the opener keeps to close it.</param>
/// <param name="ConfigId">The <see cref="BattlePandoraConfig"/> that it opened.</param>
public readonly record struct PandoraRunner(int Id, int ConfigId, int ScriptId);
