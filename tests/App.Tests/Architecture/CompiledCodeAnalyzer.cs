using System.Reflection;
using System.Reflection.Emit;

namespace Frameward.App.Tests.Architecture;

/// <summary>Finds the types and members that compiled code uses. Cannot find uses of constants, because the compiler replaces them with their values.</summary>
internal static class CompiledCodeAnalyzer
{
    private const BindingFlags DeclaredMemberFlags =
        BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.Static | BindingFlags.Instance | BindingFlags.DeclaredOnly;

    private static readonly Dictionary<int, OpCode> _opCodesByValue =
        typeof(OpCodes).GetFields().Select(field => (OpCode)field.GetValue(null)!).ToDictionary(code => (int)(ushort)code.Value);

    public static IEnumerable<T> GetMembers<T>(Type type) where T : MemberInfo => type.GetMembers(DeclaredMemberFlags).OfType<T>();

    /// <summary>Returns all types in the project's own namespaces, including nested types.</summary>
    public static IEnumerable<Type> GetProjectTypes(Assembly assembly) =>
        assembly.GetTypes().Where(type => GetOutermostType(type).Namespace?.StartsWith("Frameward") == true);

    /// <summary>Returns the top-level type that contains the given type. For arrays and pointers, uses the element type.</summary>
    public static Type GetOutermostType(Type type)
    {
        while ((type.HasElementType ? type.GetElementType() : type.DeclaringType) is { } outer)
            type = outer;
        return type;
    }

    /// <summary>Returns all types that a type uses in its signatures and method bodies.</summary>
    public static HashSet<Type> FindUsedTypes(Type type)
    {
        var found = new HashSet<Type>();
        Add(type.BaseType);
        Array.ForEach(type.GetInterfaces(), Add);
        AddAttributes(type);
        foreach (var member in GetMembers<MemberInfo>(type).Where(member => member is not Type))
        {
            AddMember(member);
            AddAttributes(member);
            if (member is not MethodBase method)
                continue;
            foreach (var local in method.GetMethodBody()?.LocalVariables ?? [])
                Add(local.LocalType);
            foreach (var (_, used) in ReadMemberReferences(method))
                AddMember(used);
        }
        return found;

        void Add(Type? used)
        {
            if (used == null || !found.Add(used))
                return;
            Add(used.GetElementType());
            Array.ForEach(used.GetGenericArguments(), Add);
        }

        void AddAttributes(MemberInfo member)
        {
            foreach (var attribute in member.GetCustomAttributesData())
            {
                Add(attribute.AttributeType);
                foreach (var argument in attribute.ConstructorArguments)
                    Add(argument.Value as Type);
            }
        }

        void AddMember(MemberInfo member)
        {
            Add(member as Type ?? member.DeclaringType);
            Add((member as FieldInfo)?.FieldType);
            Add((member as MethodInfo)?.ReturnType);
            if (member is not MethodBase method)
                return;
            foreach (var parameter in method.GetParameters())
                Add(parameter.ParameterType);
            if (method.IsGenericMethod)
                Array.ForEach(method.GetGenericArguments(), Add);
        }
    }

    /// <summary>Returns all references to types and members in the IL code of a method, each with its opcode.</summary>
    public static IEnumerable<(OpCode Code, MemberInfo Member)> ReadMemberReferences(MethodBase method)
    {
        byte[] body = method.GetMethodBody()?.GetILAsByteArray() ?? [];
        var ofType = method.DeclaringType!.IsGenericType ? method.DeclaringType.GetGenericArguments() : null;
        var ofMethod = method.IsGenericMethod ? method.GetGenericArguments() : null;
        for (int offset = 0; offset < body.Length;)
        {
            int value = body[offset++];
            var code = _opCodesByValue[value == 0xFE ? value << 8 | body[offset++] : value];
            if (code.OperandType is OperandType.InlineField or OperandType.InlineMethod or OperandType.InlineTok or OperandType.InlineType)
                yield return (code, method.Module.ResolveMember(BitConverter.ToInt32(body, offset), ofType, ofMethod)!);
            offset += code.OperandType switch
            {
                OperandType.InlineNone => 0,
                OperandType.ShortInlineBrTarget or OperandType.ShortInlineI or OperandType.ShortInlineVar => 1,
                OperandType.InlineVar => 2,
                OperandType.InlineI8 or OperandType.InlineR => 8,
                OperandType.InlineSwitch => 4 + 4 * BitConverter.ToInt32(body, offset),
                _ => 4,
            };
        }
    }
}

internal static class ListAssertions
{
    /// <summary>Fails if the collection is not empty, and lists all items. Assert.Empty would list only the first five.</summary>
    public static void AssertEmpty(string message, IEnumerable<string> found)
    {
        string[] all = [.. found];
        Assert.True(all.Length == 0, $"{message}:\n{string.Join('\n', all)}");
    }
}
