using System.Globalization;
using Stonewake.Paint;

const string usage = """
    Paints what the game draws, to be looked at. Each command takes the file to write first. "place", "poster" and "title" also write JPEG.
      creatures FILE [NAME ...]     models at rest, all creatures without a name
      clips     FILE NAME           a model through all its clips
      arenas    FILE [NAME ...]     places with twelve fighters
      place     FILE NAME FIELDOFVIEW [ANCHOR ...]     a place alone, as large as the display: the pictures behind regions of the campaign; houses of the town at these anchors are closed
      poster    FILE PLACE CREATURE CREATURE      two friends in a place: the pictures of events
      title     FILE PLACE FIELDOFVIEW all|near|far MODEL@X,Y,Z,TURN,SIZE,CLIP,SHARE ...     models in front of a place, in one picture or in two layers
      effects   FILE [NAME ...]     effects at three moments
      battle    FILE SCENE ALLIES ENEMIES [NAME ...]     such as KettleCrags_01 3AnchorAlly 1AnchorBoss
      fight     FILE LEVEL SECONDS ALLY,... ENEMY,...     moments of a real battle, such as level_0201 4,4.2,9 creature_0002,creature_0106 creature_0200
      spells    FILE SKU[:SPELL] ...          creatures that cast their spells
      states    FILE EFFECT ...     creatures that hold lasting effects, such as poison or stun+shield
      interface FILE [LANGUAGE] [full] NAME ...       screens and popups, like ScreenSplash or "PopupDialogConfirm:TID_OOS_BODY,TID_OOS_TITLE"; Messages for all system messages; a path like UI/Prefabs/CreatureCard shows that piece; full makes pictures as large as the display
    """;

if (args.Length < 2)
{
    Console.WriteLine(usage);
    return 1;
}
if (args[0] == "fight")
{
    using var film = new Film();
    film.Fight(args[1], args[2], args[3], args[4].Split(','), args[5].Split(','));
    return 0;
}
if (args[0] == "states")
{
    using var film = new Film();
    film.States(args[1], args[2..]);
    return 0;
}
if (args[0] == "spells")
{
    using var film = new Film();
    film.Spells(args[1], args[2..]);
    return 0;
}
using var studio = new Studio();
if (args[0] == "place")
{
    Sheet.Save(studio.Place(args[2], float.Parse(args[3], CultureInfo.InvariantCulture), args[4..]), args[1]);
    return 0;
}
if (args[0] == "poster")
{
    Sheet.Save(studio.Poster(args[2], args[3], args[4]), args[1]);
    return 0;
}
if (args[0] == "title")
{
    Sheet.Save(studio.Title(args[2], float.Parse(args[3], CultureInfo.InvariantCulture), args[4], args[5..]), args[1]);
    studio.Messages.ForEach(Console.WriteLine);
    return 0;
}
if (args[0] == "interface") new Interface(studio).Save(args[1], args[2..]);
else
{
    var sheet = args[0] switch
    {
        "creatures" => studio.Creatures(args[2..]),
        "clips" => studio.Clips(args[2]),
        "arenas" => studio.Arenas(args[2..]),
        "battle" => studio.Battle(args[2], args[3], args[4], args[5..]),
        "effects" => studio.Effects(args[2..]),
        _ => null
    };
    if (sheet is null) Console.WriteLine(usage);
    else sheet.Save(args[1]);
}
studio.Messages.ForEach(Console.WriteLine);
return 0;
