/*
 * Walks a record by reflection and tests each field against its attributes: required values,
 * dependencies, limits, order and references to other content. Check starts at the root and
 * descends through nested records, lists and dictionaries, building the path that each warning
 * carries. Rules about a field as a whole are tested first, and its entries are visited only if
 * those pass. References are resolved through the shared content index, which must be filled
 * before Check is called. The rules of a type are read once and cached for later records.
 */
using System.Collections;
using System.Reflection;
using Frameward.Game.Config;
using Frameward.Game.Config.Database;
using Frameward.Game.Shell.Resources;

namespace Frameward.ContentPipeline;

/// <summary>Checks the fields of a record and its nested records against the rules that their attributes define.</summary>
internal sealed class FieldChecker
{
    private readonly ContentIndex _content;
    /// <summary>
    /// Clips that each complete clip set must contain. Empty if there is no global configuration,
    /// in which case only the existence of a set is checked.
    /// </summary>
    private readonly string[] _requiredClips;
    private readonly Dictionary<Type, CheckedField[]> _fieldsByType = [];

    public FieldChecker(ContentIndex content, BattleGlobalConfig? globalConfig)
    {
        _content = content;
        // A marked field can hold one clip name or an array of them. Both are flattened into one
        // list, without empty names and duplicates, so a missing clip is listed once.
        _requiredClips =
        [
            .. (from field in typeof(BattleGlobalConfig).GetFields()
                where globalConfig != null && field.IsDefined(typeof(RequiredClipAttribute))
                from clip in field.GetValue(globalConfig) is string one ? [one] : field.GetValue(globalConfig) as string[] ?? []
                where clip != ""
                select clip).Distinct(),
        ];
    }

    /// <param name="Default">The value used if the field is missing from the file.</param>
    private sealed record CheckedField(FieldInfo Info, Attribute[] Attributes, object? Default)
    {
        /// <summary>
        /// The rules are picked out of the attributes once per field, so checking a record does not
        /// search the attributes again.
        /// </summary>
        public RefersToAttribute[] ReferenceRules { get; } = [.. Attributes.OfType<RefersToAttribute>()];
        public RequiredValueAttribute[] RequiredValueRules { get; } = [.. Attributes.OfType<RequiredValueAttribute>()];
        public RequiresFieldAttribute? FieldDependencyRule { get; } = Attributes.OfType<RequiresFieldAttribute>().FirstOrDefault();
        public AtMostAttribute? AtMostRule { get; } = Attributes.OfType<AtMostAttribute>().FirstOrDefault();
        public AscendingAttribute? AscendingRule { get; } = Attributes.OfType<AscendingAttribute>().FirstOrDefault();
        public ClipSetAttribute? ClipSetRule { get; } = Attributes.OfType<ClipSetAttribute>().FirstOrDefault();
        /// <summary>
        /// 0 means that there is no minimum, because no array is shorter than that.
        /// </summary>
        public int MinCount { get; } = Attributes.OfType<MinCountAttribute>().FirstOrDefault()?.Count ?? 0;
        public bool HasNestedRecords { get; } = FieldChecker.HasNestedRecords(Info.FieldType);
    }

    /// <param name="isSpecified">Returns whether the source contains a value at the given path. Distinguishes an explicit 0 from a missing value.</param>
    public List<(string Path, string Text)> Check(object record, Func<string, bool> isSpecified)
    {
        var warnings = new List<(string, string)>();
        CheckRecord(record, "");
        return warnings;

        // The root has an empty path, so its fields appear as "name", and those of nested records
        // as "steps[2].name".
        void CheckRecord(object record, string path)
        {
            foreach (var field in GetCheckedFields(record.GetType()))
            {
                string place = path == "" ? field.Info.Name : $"{path}.{field.Info.Name}";
                object? value = field.Info.GetValue(record);
                // At most one warning is created for the field itself, and it also stops the
                // descent into its value.
                if (FindError(record, field, value, name => isSpecified(path == "" ? name : $"{path}.{name}")) is { } text)
                    warnings.Add((place, text));
                else if (value != null && (field.FieldDependencyRule == null || IsConditionMet(field.FieldDependencyRule, record)))
                    CheckValue(record, field, value, place);
            }
        }

        // Unwraps collections until it reaches a nested record or a single value. The containing
        // record is passed along unchanged, because the conditions of a reference refer to fields
        // next to the collection and not to its entries.
        void CheckValue(object record, CheckedField field, object value, string path)
        {
            if (value is IDictionary entries)
            {
                foreach (DictionaryEntry entry in entries)
                    if (entry.Value != null)
                        CheckValue(record, field, entry.Value, $"{path}.{entry.Key}");
            }
            else if (value is IList items)
            {
                for (int i = 0; i < items.Count; i++)
                    if (items[i] is { } item)
                        CheckValue(record, field, item, $"{path}[{i}]");
                // Weights belong to the list as a whole, since they only matter if there are
                // several entries to choose from.
                if (field.HasNestedRecords)
                    warnings.AddRange(CheckRandomWeights(items, path, isSpecified));
            }
            else if (field.HasNestedRecords)
                CheckRecord(value, path);
            else
            {
                // References are compared as text: a number becomes its digits and a defined enum
                // value becomes its name.
                string name = value.ToString()!;
                if ((field.ClipSetRule != null ? FindClipSetError(name, field.ClipSetRule)
                    : FindReferenceError(record, field.ReferenceRules, name)) is { } text)
                    warnings.Add((path, text));
            }
        }
    }

    /// <summary>Returns an error if the value of a field is invalid. Does not check list entries or nested fields.</summary>
    /// <param name="isSpecified">Returns whether the source of the record contains the given field.</param>
    private static string? FindError(object record, CheckedField field, object? value, Func<string, bool> isSpecified)
    {
        // This comes before all other rules, because a field whose condition is not met cannot be
        // required or out of range.
        if (field.FieldDependencyRule is { } requiredField && !IsConditionMet(requiredField, record))
        {
            // If the required field is explicitly set to 0 or false, the feature is turned off on purpose. In that case, do not warn that its other fields have
            // no effect.
            bool isOff = requiredField.WhenValue == null && isSpecified(requiredField.WhenField!);
            // Values equal to the default are not reported. The message names the condition, such
            // as "type 3", or only "type" if any set value will do; TrimEnd removes the space that
            // is left then.
            return !IsSet(value) || IsDefault(field, value) || isOff ? null
                : $"it has no effect without {$"{requiredField.WhenField} {requiredField.WhenValue}".TrimEnd()}";
        }
        // Handles every unset value, so the rules below can rely on one that is neither null nor
        // empty. An explicit 0 is accepted where the rule allows zero.
        if (!IsSet(value))
            return Array.Exists(field.RequiredValueRules, needed => IsConditionMet(needed, record) && !(needed.AllowZero && isSpecified(field.Info.Name)))
                ? "a value is required here" : null;
        // A limit of 0 means that there is no limit. With a limit of 5, a value of 5 passes and 6
        // is reported. The field has to be an int, because the cast unboxes it.
        if (field.AtMostRule is { } limit && GetFieldValue(record, limit.LimitField) is int maxValue and not 0 && (int)value! > maxValue)
            return $"it must not be greater than {limit.LimitField}, which is {maxValue}";
        // An empty array does not get here, since it counts as unset. Only an array that is filled
        // in part is reported.
        if (value is Array numbers && numbers.Length < field.MinCount)
            return $"{field.MinCount} numbers are expected here, not {numbers.Length}";
        if (field.AscendingRule is { } order && value is IList { Count: > 1 } items && !IsAscending(items, order.SortField))
            return $"the entries must be in ascending order of {order.SortField}";
        return null;
    }

    /// <summary>
    /// Float arrays are compared by their elements, because Equals on two arrays only compares the
    /// references.
    /// </summary>
    private static bool IsDefault(CheckedField field, object? value) =>
        value is float[] numbers && field.Default is float[] defaults ? numbers.AsSpan().SequenceEqual(defaults) : Equals(value, field.Default);

    /// <summary>
    /// Equal neighbors are allowed: 1, 3, 3 passes, but 1, 3, 2 does not. The sort field must be an
    /// int, and the entries must not be null.
    /// </summary>
    private static bool IsAscending(IList items, string field)
    {
        for (int i = 1; i < items.Count; i++)
            if ((int)GetFieldValue(items[i]!, field)! < (int)GetFieldValue(items[i - 1]!, field)!)
                return false;
        return true;
    }

    /// <summary>
    /// Looks up a public field by name on the actual type of the record. A rule that names a field
    /// the type does not have throws here.
    /// </summary>
    private static object? GetFieldValue(object record, string field) => record.GetType().GetField(field)!.GetValue(record);

    /// <summary>
    /// The constants match only a boxed value of their own type. An enum field therefore counts as
    /// set even if its value is 0.
    /// </summary>
    private static bool IsSet(object? value) => value is not (null or "" or 0 or 0f or false or ICollection { Count: 0 });

    /// <summary>
    /// The record type and the field condition must both hold, and a part that is not specified is
    /// skipped. A rule without conditions is thus met by every record.
    /// </summary>
    private static bool IsConditionMet(ConditionalRuleAttribute condition, object record)
    {
        if (condition.WhenRecordType?.IsInstanceOfType(record) == false)
            return false;
        if (condition.WhenField == null)
            return true;
        object? value = GetFieldValue(record, condition.WhenField);
        // Compare as integers, because tables store enum values as integers.
        return condition.WhenValue == null ? IsSet(value) : Convert.ToInt32(value) == Convert.ToInt32(condition.WhenValue);
    }

    /// <summary>
    /// Reports list entries without a weight, because the random selection would never choose them. An explicit weight of 0 is not reported, because it
    /// excludes the entry on purpose.
    /// </summary>
    private static IEnumerable<(string Path, string Text)> CheckRandomWeights(IList items, string path, Func<string, bool> isSpecified)
    {
        // A list with a single entry needs no weight. The weight field is taken from the type of
        // the first entry, so the entries are expected to share one type.
        if (items.Count < 2 || items[0]?.GetType().GetFields().FirstOrDefault(field => field.IsDefined(typeof(RandomWeightAttribute))) is not { } weight)
            yield break;
        for (int i = 0; i < items.Count; i++)
            if (!isSpecified($"{path}[{i}].{weight.Name}"))
                yield return ($"{path}[{i}].{weight.Name}", "a weight is required here, because one of the entries is chosen randomly");
    }

    /// <summary>Returns an error if the target of a reference does not exist. Empty values, such as 0 or "", are valid.</summary>
    private string? FindReferenceError(object record, RefersToAttribute[] references, string name)
    {
        string? error = null;
        // A rule whose field condition is met takes precedence over the others. Only if there is
        // none are the rules without a field condition used, as a fallback.
        var matchingReference = Array.Find(references, reference => reference.WhenField != null && IsConditionMet(reference, record));
        foreach (var reference in references)
        {
            if (matchingReference == null ? !IsConditionMet(reference, record) : reference != matchingReference)
                continue;
            // One rule that finds its target, or has nothing to check, makes the reference valid.
            // If all applicable rules fail, the error of the first one is returned.
            if (ResolveReference(record, reference, name) is not { } path || _content.FindReferenceError(path, reference) is not { } missing)
                return null;
            error ??= missing;
        }
        return error;
    }

    /// <summary>Returns the name or path of the referenced target, or null if there is no reference to check.</summary>
    private string? ResolveReference(object record, RefersToAttribute reference, string name)
    {
        // The folder can contain the name of another field in braces. With the folder
        // "units/{model}", a model of "wolf" and the name "run", the result is "units/wolf/run".
        string folder = reference.Folder;
        int openBrace = folder.IndexOf('{'), closeBrace = folder.IndexOf('}');
        // 0 and -1 mean "no reference", but only if the folder has no placeholder. With a
        // placeholder they are looked up like any other name.
        if (name == "" || openBrace < 0 && name is "0" or "-1")
            return null;
        if (reference.TargetType.IsEnum)
            return name.Split(':')[0]; // a value can follow the name
        if (openBrace >= 0)
        {
            string field = folder[(openBrace + 1)..closeBrace], owner = GetFieldValue(record, field)?.ToString() ?? "";
            bool isFamily = record.GetType().GetField(field)!.IsDefined(typeof(ClipSetAttribute));
            // Without an owner there is no folder to search. A clip set that does not exist is
            // left to the check of its own field, so that each clip in it does not cause another
            // warning.
            if (owner == "0" || isFamily && _content.FindReferenceError(owner, ContentIndex.ClipSetCategory) != null)
                return null;
            if (owner == "" && folder[..openBrace].EndsWith('/'))
                owner = ContentIndex.FolderWildcard; // the game chooses the folder at run time
            folder = folder[..openBrace] + owner + folder[(closeBrace + 1)..];
        }
        // Backslashes are converted because the index is queried with forward slashes. A name
        // without a folder is returned unchanged.
        return folder == "" ? name : $"{folder}/{name}".Replace('\\', '/');
    }

    private string? FindClipSetError(string family, ClipSetAttribute kind)
    {
        // A suffix is valid if any clip set ends in it. The required clips are not checked then,
        // because the suffix does not identify a single set.
        if (kind.IsSuffix)
            return _content.HasNameWithSuffix(family, ContentIndex.ClipSetCategory) ? null
                : $"there is no {ContentIndex.ClipSetCategory} that ends in {family}";
        // The clips are examined only if the set exists, so a missing set gives one error instead
        // of a list of all its clips.
        return _content.FindReferenceError(family, ContentIndex.ClipSetCategory)
            ?? (Array.FindAll(_requiredClips, clip => !_content.Has(typeof(AnimationClip), $"{ResourceDefine.ANI}/{family}/{clip}")) is { Length: > 0 } missing
                ? $"the clip set {family} does not contain {string.Join(", ", missing)}, which every unit needs" : null);
    }

    private CheckedField[] GetCheckedFields(Type type)
    {
        if (_fieldsByType.TryGetValue(type, out var cachedFields))
            return cachedFields;
        // A new instance supplies the default values. A type without a public parameterless
        // constructor has none, so no set value in it counts as a default.
        object? defaultRecord = type.GetConstructor([]) == null ? null : Activator.CreateInstance(type);
        // Fields without attributes and without nested records are left out, since no rule can
        // apply to them.
        return _fieldsByType[type] =
        [
            .. type.GetFields(BindingFlags.Instance | BindingFlags.Public)
                .Select(field => new CheckedField(field, GetEffectiveAttributes(field), defaultRecord == null ? null : field.GetValue(defaultRecord)))
                .Where(field => field.Attributes.Length > 0 || field.HasNestedRecords),
        ];
    }

    /// <summary>Returns the attributes of a field. For enum fields, the result includes an additional attribute that only allows defined values.</summary>
    private static Attribute[] GetEffectiveAttributes(FieldInfo field) =>
        field.FieldType.IsEnum ? [.. Attribute.GetCustomAttributes(field), new RefersToAttribute(field.FieldType)] : Attribute.GetCustomAttributes(field);

    /// <summary>
    /// Looks through arrays and generic types to the element type. The last type argument is used
    /// because it is the value type of a dictionary: Dictionary&lt;int, Step&gt; leads to Step,
    /// while List&lt;int&gt; leads to int and gives false. Strings are classes too, but count as
    /// plain values.
    /// </summary>
    private static bool HasNestedRecords(Type type)
    {
        if (type.IsArray)
            return HasNestedRecords(type.GetElementType()!);
        if (type.IsGenericType)
            return HasNestedRecords(type.GetGenericArguments()[^1]);
        return type.IsClass && type != typeof(string);
    }
}
