namespace Nimbrel.UI;

/// <summary>Shows a number as a row of stars. Once the row is full, further stars replace the first ones in the next colour.</summary>
public sealed class DisplayStarUseChild : Component
{
    /// <summary>Stars change one by one to the next sprite of <see cref="m_spriteLevels"/>. True to also show the unchanged ones.</summary>
    public bool m_displayPreviousLevel = true;

    /// <summary>Sprite of an empty star, followed by the sprites of the star colours, lowest colour first.</summary>
    public required List<Sprite> m_spriteLevels;

    public required List<Image> m_listStarImage;

    public int NumberStarCurrent { get; private set; }

    public void SetStar(int numberStar)
    {
        NumberStarCurrent = numberStar;
        var n = m_listStarImage.Count;
        var level = numberStar > 0 ? (numberStar - 1) / n : 0;
        var lit = numberStar - level * n;
        for (var i = 0; i < n; i++)
        {
            var isLit = i < lit;
            m_listStarImage[i].Object.Active = isLit || m_displayPreviousLevel;
            m_listStarImage[i].Sprite = m_spriteLevels[isLit ? level + 1 : level];
        }
    }
}
