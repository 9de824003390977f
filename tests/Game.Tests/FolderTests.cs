using System.Reflection;
using System.Reflection.Emit;
using System.Reflection.Metadata;
using System.Reflection.Metadata.Ecma335;
using System.Reflection.PortableExecutable;

namespace Game.Tests;

/// <summary>Checks that the folders of src/Game form layers, each of which uses only those below it.</summary>
public sealed class FolderTests
{
    private const BindingFlags All =
        BindingFlags.Static | BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly;

    /// <summary>Folders from the lowest layer to the highest. Each may use only those before it.</summary>
    private static readonly string[] Layers =
    [
        "Core", "Save", "Data", "Framework", "Items", "Tables", "Player", "Ads", "Battle", "UI", "Shop", "Everyday", "Tutorial", "OldSaves",
        "StreamNames.cs", "App", "Wiring.cs",
    ];

    private static readonly Dictionary<short, OpCode> OpCodes =
        typeof(OpCodes).GetFields().Select(field => (OpCode)field.GetValue(null)!).ToDictionary(code => code.Value);

    [Fact]
    public void Code_in_lower_layers_does_not_use_code_in_higher_layers()
    {
        var game = typeof(ShipTable).Assembly;
        var folders = ReadFolders(game.Location);
        Assert.Empty(folders.Values.Except(Layers));
        var wrong = (
            from type in game.GetTypes()
            where folders.ContainsKey(type.MetadataToken)
            from used in UsedBy(type).Distinct()
            where used.Assembly == game && folders.ContainsKey(used.MetadataToken)
            let folder = folders[type.MetadataToken]
            let usedFolder = folders[used.MetadataToken]
            where Array.IndexOf(Layers, folder) < Array.IndexOf(Layers, usedFolder)
            select $"{folder}/{type.Name} uses {usedFolder}/{used.Name}").ToList();
        Assert.True(wrong.Count == 0, $"""
            {string.Join('\n', wrong)}
            A folder may only use those before it: {string.Join(", ", Layers)}.
            Move one of the two types, or declare an interface or a static Func in the earlier folder, which Wiring.cs fills.
            """);
    }

    private static IEnumerable<Type> UsedBy(Type type) =>
        type.GetMembers(All).OfType<MethodBase>().SelectMany(UsedBy)
            .Concat(type.GetFields(All).Select(field => field.FieldType))
            .Concat(type.GetInterfaces())
            .Append(type.BaseType ?? typeof(object))
            .SelectMany(WithArguments);

    private static IEnumerable<Type> UsedBy(MethodBase method)
    {
        foreach (var parameter in method.GetParameters()) yield return parameter.ParameterType;
        if (method is MethodInfo { ReturnType: var result }) yield return result;
        var code = method.GetMethodBody()?.GetILAsByteArray() ?? [];
        for (var offset = 0; offset < code.Length;)
        {
            var operation = OpCodes[code[offset] == 0xFE ? (short)(0xFE00 | code[++offset]) : code[offset]];
            offset++;
            if (operation.OperandType is OperandType.InlineField or OperandType.InlineMethod or OperandType.InlineTok or OperandType.InlineType)
            {
                var member = method.Module.ResolveMember(BitConverter.ToInt32(code, offset), method.DeclaringType!.GetGenericArguments(),
                    method.IsGenericMethod ? method.GetGenericArguments() : null)!;
                yield return member as Type ?? member.DeclaringType!;
                if (member is MethodInfo { IsGenericMethod: true } generic)
                    foreach (var argument in generic.GetGenericArguments()) yield return argument;
            }
            offset += operation.OperandType switch
            {
                OperandType.InlineNone => 0,
                OperandType.ShortInlineBrTarget or OperandType.ShortInlineI or OperandType.ShortInlineVar => 1,
                OperandType.InlineVar => 2,
                OperandType.InlineI8 or OperandType.InlineR => 8,
                OperandType.InlineSwitch => 4 + 4 * BitConverter.ToInt32(code, offset),
                _ => 4,
            };
        }
    }

    private static IEnumerable<Type> WithArguments(Type type) =>
        type.HasElementType ? WithArguments(type.GetElementType()!) : type.GetGenericArguments().SelectMany(WithArguments).Append(type);

    /// <summary>Returns the source folder of each type, keyed by the type's metadata token. Compiler-generated types are left out.</summary>
    private static Dictionary<int, string> ReadFolders(string assembly)
    {
        using var file = new PEReader(File.OpenRead(assembly));
        using var symbols = file.ReadEmbeddedPortablePdbDebugDirectoryData(
            file.ReadDebugDirectory().Single(entry => entry.Type == DebugDirectoryEntryType.EmbeddedPortablePdb));
        var (types, sources) = (file.GetMetadataReader(), symbols.GetMetadataReader());
        var folders = new Dictionary<int, string>();
        foreach (var type in types.TypeDefinitions)
        {
            var documents = types.GetTypeDefinition(type).GetMethods().Select(method => sources.GetMethodDebugInformation(method).Document)
                .Concat(from handle in sources.GetCustomDebugInformation(type)
                        let information = sources.GetCustomDebugInformation(handle)
                        // This GUID marks "Type Definition Documents" in a Portable PDB: the source files of types without methods.
                        where sources.GetGuid(information.Kind) == new Guid("932E74BC-DBA9-4478-8D46-0F32A7BAB3D3")
                        select MetadataTokens.DocumentHandle(sources.GetBlobReader(information.Value).ReadCompressedInteger()));
            if (documents.FirstOrDefault(document => !document.IsNil) is not { IsNil: false } found) continue;
            var path = sources.GetString(sources.GetDocument(found).Name).Replace('\\', '/');
            if (!path.Contains("/obj/")) folders[MetadataTokens.GetToken(type)] = path.Split("/src/Game/")[^1].Split('/')[0];
        }
        return folders;
    }
}
